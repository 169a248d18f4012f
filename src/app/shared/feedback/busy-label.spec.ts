/*
 * Checks that the busy label adds dots only to a text that does not end with one already.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BusyLabelComponent } from './busy-label.component';

it.each([
  ['Saving', 'Saving...'],
  ['Saving...', 'Saving...'],
  ['We are saving your card.', 'We are saving your card.'],
])('ends "%s" with one set of dots at most', async (busyText, shown) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(BusyLabelComponent);
  fixture.componentRef.setInput('busy', true);
  // No translations are loaded, so the pipe returns the key itself and the text arrives unchanged.
  fixture.componentRef.setInput('busyText', busyText);
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent.trim()).toBe(shown);
});
