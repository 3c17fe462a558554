/*
 * Packs samples into a WAV file in memory: a header of 32-bit words, then the sound.
 */
import { clamp } from '@/kit/clamp'

/** Enough for speech. */
export const SAMPLES_PER_SECOND = 16_000

const BYTES_PER_SAMPLE = 2
const HEADER_BYTES = 44
/**
 * Two 16-bit fields in one word: format 1 (PCM) in the low half, one channel in the high half.
 */
const PCM_MONO = 0x1_0001
const BLOCK_OF_16_BITS = 0x10_0002

/** Samples from -1 to 1 as a WAV file: mono, 16 bits. */
export function toWav(samples: Float32Array): Blob {
  // Clamping comes first because Int16Array wraps around on overflow: 1.5 would become 49150 and
  // be stored as -16386.
  const sound = Int16Array.from(samples, (sample) => clamp(sample, -1, 1) * 0x7fff)
  const format = [PCM_MONO, SAMPLES_PER_SECOND, SAMPLES_PER_SECOND * BYTES_PER_SAMPLE, BLOCK_OF_16_BITS]
  return new Blob(
    [
      'RIFF',
      Uint32Array.of(HEADER_BYTES - 8 + sound.byteLength),
      'WAVEfmt ',
      Uint32Array.of(format.length * 4, ...format),
      'data',
      Uint32Array.of(sound.byteLength),
      sound,
    ],
    { type: 'audio/wav' },
  )
}
