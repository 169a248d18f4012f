/*
 * Overlaps two removals from one list, refuses the first while the second still waits, and checks
 * what is shown after each step.
 */
import { signal } from '@angular/core';
import { optimistic } from './optimistic';

describe('optimistic', () => {
  it('undoes a failed change without touching one that overlaps it', async () => {
    const stored = signal(['a', 'b', 'c']);
    const list = optimistic(stored);
    const without = (item: string) => (items: string[]) => items.filter((other) => other !== item);
    let succeed!: () => void;
    const answer = new Promise<void>((resolve) => (succeed = resolve));

    const failing = list.during(without('a'), () => Promise.reject(new Error('refused')));
    // Between the store update and the end of `during`, 'b' is filtered out twice, which changes
    // nothing because the removal can be repeated.
    const slow = list.during(without('b'), () => answer.then(() => stored.update(without('b'))));
    expect(list.shown()).toEqual(['c']);
    await expect(failing).rejects.toThrow('refused');
    expect(list.shown()).toEqual(['a', 'c']);
    succeed();
    await slow;
    expect(list.shown()).toEqual(['a', 'c']);
  });
});
