/*
 * Checks that the directive emits once when a single batch of reports says both "out of view" and
 * "in view". A fake `IntersectionObserver` lets the test send these batches by hand.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EndOfListDirective } from './end-of-list.directive';

@Component({ imports: [EndOfListDirective], template: '<p (appEndOfList)="count.set(count() + 1)"></p>' })
class ListComponent {
  readonly count = signal(0);
}

it('asks for more when a slow browser tells at once that the end was out of view and has come into it', () => {
  let report: (changes: { isIntersecting: boolean }[]) => void = () => undefined;
  class Observer {
    constructor(callback: typeof report) {
      // Keeps the callback, so that the test can call it in the browser's place.
      report = callback;
    }
    observe = () => undefined;
    disconnect = () => undefined;
  }
  vi.stubGlobal('IntersectionObserver', Observer);
  const fixture = TestBed.createComponent(ListComponent);
  fixture.autoDetectChanges();
  report([{ isIntersecting: false }]);
  expect(fixture.componentInstance.count()).toBe(0);
  // Whoever reads only the first entry would miss that the end is now in view.
  report([{ isIntersecting: false }, { isIntersecting: true }]);
  expect(fixture.componentInstance.count()).toBe(1);
  vi.unstubAllGlobals();
});
