/*
 * Serves an engine sound computed anew for each request and a lesson read from disk, both in
 * ranges so that a player can jump.
 */
import { readFile } from 'node:fs/promises'
import { answers, open } from '../frame'
import { replyInRanges } from '../ranges'

const SAMPLES_PER_SECOND = 8000
/**
 * 22 firings a second make 176 whole ones in 8 seconds, so the sound can be looped without a
 * broken beat.
 */
const SECONDS = 8
const FIRINGS_PER_SECOND = 22
const HEADER_BYTES = 44

/** An idling engine as a WAV file: mono, 16 bits. */
function idle(): Buffer {
  const length = SAMPLES_PER_SECOND * SECONDS * 2
  const file = Buffer.alloc(HEADER_BYTES + length)
  file.write('RIFF', 0)
  // The size leaves out the first 8 bytes: 128,044 - 8 = 128,036.
  file.writeUInt32LE(file.length - 8, 4)
  file.write('WAVEfmt ', 8)
  // The second and the last number each hold two 16-bit fields, the lower one first: PCM and one
  // channel, then 2 bytes per sample and 16 bits.
  const format = [16, 0x1_0001, SAMPLES_PER_SECOND, SAMPLES_PER_SECOND * 2, 0x10_0002]
  format.forEach((value, place) => file.writeUInt32LE(value, 16 + place * 4))
  file.write('data', 36)
  file.writeUInt32LE(length, 40)
  for (let place = 0; place < length / 2; place++) {
    // The share of the current firing's period that has passed, from 0 to just under 1. Each
    // firing starts anew and fades.
    const sinceFiring = ((place / SAMPLES_PER_SECOND) * FIRINGS_PER_SECOND) % 1
    const level = Math.exp(-5 * sinceFiring) * Math.sin(sinceFiring * 44)
    file.writeInt16LE(Math.round(level * 9000), HEADER_BYTES + place * 2)
  }
  return file
}

export default answers({
  'GET /sandbox/sounds/idle.wav': open((call) => replyInRanges(idle(), 'audio/wav', call)),
  'GET /sandbox/sounds/lesson.webm': open(async (call) =>
    replyInRanges(await readFile(`${import.meta.dirname}/sounds/lesson.webm`), 'audio/webm', call),
  ),
})
