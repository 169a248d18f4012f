/*
 * Checks when a new start moves the end of a period, and where a period ends in a shorter month.
 */
import { endAfterStartChange, latestEnd } from './remittance';

describe('the period of a remittance', () => {
  it.each([
    ['2024-03-01', '2024-02-20', '2024-02-20'],
    ['2024-04-01', '2024-03-01', '2024-03-01'],
    ['2024-05-01', '2024-03-01', '2024-06-01'],
  ])('starting on %s turns the end %s into %s', (start, end, expected) => {
    // The second row is exactly 31 days apart, the widest gap that leaves the end alone.
    expect(endAfterStartChange(start, end)).toBe(expected);
  });

  it('ends with a shorter month', () => expect(latestEnd('2024-01-31')).toBe('2024-02-29'));
});
