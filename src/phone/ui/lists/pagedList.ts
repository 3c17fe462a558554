export * from '@/kit/lists'
