/*
 * Checks that a subscription made in a component's constructor ends when that component is
 * destroyed, while one made outside it goes on receiving.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EventStream } from './event-stream';

it('ends a subscription with the screen that made it, and no other', () => {
  const events = new EventStream<{ saved: number }>();
  const [onScreen, elsewhere] = [vi.fn(), vi.fn()];

  @Component({ template: '' })
  class ScreenComponent {
    constructor() {
      // A constructor is an injection context, so `subscribe` finds this component's DestroyRef.
      events.subscribe('saved', onScreen);
    }
  }

  const screen = TestBed.createComponent(ScreenComponent);
  events.subscribe('saved', elsewhere);
  events.broadcast('saved', 1);
  screen.destroy();
  events.broadcast('saved', 2);
  expect(onScreen.mock.calls).toEqual([[1]]);
  expect(elsewhere.mock.calls).toEqual([[1], [2]]);
});
