/*
 * Counts how often a component's template is drawn to tell which form events make `redrawWith`
 * redraw it. The component follows one control of a form that the cases share, and each case
 * changes that form once.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { redrawWith } from './redraw-with';

const form = new FormGroup({ name: new FormControl(''), other: new FormControl('') });

@Component({ template: '{{ draw() }}' })
class NameComponent {
  drawn = 0;

  constructor() {
    redrawWith(() => form.controls.name);
  }

  protected draw(): string {
    this.drawn++;
    return form.controls.name.value ?? '';
  }
}

describe('redrawWith', () => {
  it.each([
    ['its own control changes', () => form.controls.name.setValue('Vega'), true],
    ['the whole form is marked', () => form.markAllAsTouched(), true],
    ['somebody types into another field', () => form.controls.other.setValue('x'), false],
  ])('when %s', async (_name, change, redraws) => {
    const fixture = TestBed.createComponent(NameComponent);
    // The first drawing must be over before the count is taken, or it would pass for a redraw.
    await fixture.whenStable();
    const before = fixture.componentInstance.drawn;
    change();
    await fixture.whenStable();
    expect(fixture.componentInstance.drawn > before).toBe(redraws);
  });
});
