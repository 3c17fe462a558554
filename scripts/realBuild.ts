// Builds for a real back-end without writing anything. The build fails if code for the stand-ins is left in it.
import { build } from 'vite'

process.env.VITE_OPEN_API = 'https://rider.example.com'
await build({ logLevel: 'error', build: { write: false } })
