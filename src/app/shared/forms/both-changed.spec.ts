/*
 * Checks where `shortened` cuts texts of more than 80 characters.
 */
import { shortened } from './both-changed';

/**
 * 76 characters with the last space: after "Red. " 75 of them fit into 80, after "Blue. " 74.
 */
const known = 'The coach has written a text that is so long that nobody would see its end. ';

it.each([
  [
    'their beginnings',
    [`Red. ${known}`, `Blue. ${known}`],
    [`Red. ${known.slice(0, 75)}…`, `Blue. ${known.slice(0, 74)}…`],
  ],
  [
    'where they differ, if they begin alike',
    [`${known}Bring the red shirt.`, `${known}Bring the blue shirt.`],
    ['…its end. Bring the red shirt.', '…its end. Bring the blue shirt.'],
  ],
])('shows of two long texts %s', (_, texts, expected) => expect(shortened(texts)).toEqual(expected));
