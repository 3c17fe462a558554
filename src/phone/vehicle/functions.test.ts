import { expect, it } from 'vitest'
import { functionsOf } from './functions'

it.each([
  ['no model is known yet', {}, true],
  ['the model supports it', { modelId: '5001', projectionNavigation: true }, true],
  ['the model has it switched off', { modelId: '3001', projectionNavigation: false }, false],
  ["an older model's record doesn't name it", { modelId: '1501' }, false],
])('offers the projection by model: %s', (_, model, isOffered) => {
  expect(functionsOf(model).some(({ name }) => name === 'projection')).toBe(isOffered)
})
