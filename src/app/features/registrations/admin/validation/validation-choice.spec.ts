/*
 * Feeds the reader text that fails to parse, to destructure, to iterate or to match the id
 * pattern.
 */
import { readValidationChoice } from './validation-choice';

describe('readValidationChoice', () => {
  it.each(['{', 'null', '{"selected":"1"}', '{"selected":["../users"],"rejected":[{"id":"1","inscriptionId":"2?x"}]}'])(
    'takes nothing from %s',
    (parameter) => expect(readValidationChoice(parameter)).toEqual({ selected: [], rejected: [] }),
  );
});
