/*
 * Runs a small form through sequences of user and server steps and compares the resulting state of
 * its submission. Each case builds a fresh form, performs its steps with a pause after each, tries
 * to navigate away and then looks at the sends, the busy flag, the messages and whether leaving
 * would have asked about unsaved changes. Responses are subjects that a step settles by hand, so a
 * case decides when an answer arrives.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { LostWrite, repeatableKey } from '@core/requests/api-error';
import { SILENT_WRITES } from '@core/requests/running-writes';
import { GlobalVars } from '@globals/globals.variable';
import { submission } from './submission';
import { UnsavedChanges } from './unsaved-changes';

@Component({
  imports: [ReactiveFormsModule],
  template: `<form [formGroup]="form"><input formControlName="name" /></form>`,
})
class FormComponent {
  readonly form = new FormGroup({ name: new FormControl('', Validators.required) });
  /**
   * Must follow the form, which it reads at once, and needs the injection context of a field
   * initializer.
   */
  readonly sending = submission(this.form);
}

const refused = 'global.state.action_failed';
const unknown = repeatableKey;

/** An action and its form take a few turns of the event loop each, whatever the time that a busy machine needs for them. */
async function fewTurns() {
  for (let turn = 0; turn < 5; turn++) await new Promise((resolve) => setTimeout(resolve));
}

describe('a form that is', () => {
  /** Every link leads to a page that does not open. */
  const page = { path: '**', children: [], canActivate: [() => follow()] };
  // The route above calls this through an arrow function, because it is not yet initialised when
  // that object is built.
  const follow = vi.fn<() => Promise<boolean>>();

  function create() {
    TestBed.configureTestingModule({ providers: [provideRouter([page]), provideTranslateService()] });
    const fixture = TestBed.createComponent(FormComponent);
    // The first change detection runs the effect that subscribes to the control. Without it, the
    // value before the first letter, an empty text, would not be recorded.
    fixture.detectChanges();
    const { sending } = fixture.componentInstance;
    const responses: Subject<never>[] = [];
    const send = () => {
      const response = new Subject<never>();
      responses.push(response);
      return response;
    };
    let running: Promise<boolean> | undefined;
    let asks = false;
    follow.mockImplementation(async () => {
      // Noted when the navigation begins, before the wait. Returning false then cancels the
      // navigation, so the router is idle again for the next step.
      asks = TestBed.inject(UnsavedChanges).pending().length > 0;
      await fewTurns();
      return false;
    });
    const enter = (change: (text: string) => string) => {
      const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
      field.value = change(field.value);
      // Setting the value alone would go unnoticed: the control takes it and becomes dirty on the
      // input event.
      field.dispatchEvent(new Event('input', { bubbles: true }));
    };
    const steps = {
      type: () => enter((text) => `${text}a`),
      deleteLetter: () => enter((text) => text.slice(0, -1)),
      // Keeps the promise without awaiting it, since it may settle only after a later step.
      send: () => void (running = sending.run(send)),
      waitLong() {
        const response = responses.at(-1)!;
        const giveUp = () => response.error(new LostWrite(new HttpErrorResponse({ status: 0 }), true));
        TestBed.inject(SILENT_WRITES).next(Object.assign(new Subject<never>(), { isRepeatable: true, giveUp }));
      },
      answer: () => responses.at(-1)!.complete(),
      answerFirst: () => responses[0].complete(),
      refuse: () => responses.at(-1)!.error(new HttpErrorResponse({ status: 400 })),
      async goOn() {
        responses.at(-1)!.complete();
        if (await running) await steps.follow();
      },
      follow: () => TestBed.inject(Router).navigateByUrl('/next'),
      leave: () => fixture.destroy(),
      async refuseWhileNextPageLoads() {
        const opening = steps.follow();
        steps.refuse();
        // One turn lets the refusal be handled while the guard, which takes five, still holds the
        // navigation. Only then is the form destroyed.
        await new Promise((resolve) => setTimeout(resolve));
        steps.leave();
        await opening;
      },
    };
    const seen = () => ({
      sent: responses.length,
      busy: sending.busy(),
      error: sending.error(),
      alert: TestBed.inject(GlobalVars).alerts.mensaje,
      asks,
    });
    return { steps, seen };
  }

  type Step = keyof ReturnType<typeof create>['steps'];
  type Seen = ReturnType<ReturnType<typeof create>['seen']>;

  // In "changed before the response", "a" is sent and the field holds "aa" when the answer comes,
  // so "a" becomes the value to compare with and leaving asks. In "changed back after it was
  // sent", the text goes from "a" to empty and back to "a", so nothing would be lost.
  it.each<[string, Step[], Partial<Seen>]>([
    ['sent by a double click', ['type', 'send', 'send'], { sent: 1, busy: true }],
    ['invalid', ['send'], { sent: 0 }],
    ['refused', ['type', 'send', 'refuse'], { error: refused, asks: true }],
    ['refused, then accepted', ['type', 'send', 'refuse', 'send', 'answer'], { sent: 2 }],
    ['changed back', ['type', 'deleteLetter'], { sent: 0 }],
    ['changed back after it was sent', ['type', 'send', 'answer', 'deleteLetter', 'type'], {}],
    ['accepted', ['type', 'send', 'answer'], {}],
    ['long without a response', ['type', 'send', 'waitLong'], { error: unknown, asks: true }],
    ['accepted late', ['type', 'send', 'waitLong', 'answer'], {}],
    ['sent again without waiting', ['type', 'send', 'waitLong', 'send', 'answerFirst'], { sent: 2, busy: true }],
    ['changed before the response', ['type', 'send', 'type', 'answer'], { asks: true }],
    ['changed after the response', ['type', 'send', 'answer', 'type'], { asks: true }],
    ['changed after the next page failed', ['type', 'send', 'goOn', 'type'], { asks: true }],
    ['left and refused', ['type', 'send', 'leave', 'refuse'], { error: refused, alert: refused }],
    ['refused on the way elsewhere', ['type', 'send', 'refuseWhileNextPageLoads'], { error: refused, alert: refused }],
    ['left without a response', ['type', 'send', 'waitLong', 'leave', 'answer'], { error: unknown, alert: unknown }],
    ['left before it kept silent', ['type', 'send', 'leave', 'waitLong'], { error: unknown, alert: unknown }],
  ])('%s', async (_case, actions, expected) => {
    const { steps, seen } = create();
    for (const action of actions) {
      await steps[action]();
      await fewTurns();
    }
    await steps.follow();
    // A case lists only what differs from this. As all fields are compared, an unexpected alert or
    // question fails it too.
    const nothing: Seen = { sent: 1, busy: false, error: '', alert: '', asks: false };
    expect(seen()).toEqual({ ...nothing, ...expected });
    steps.leave();
    await fewTurns();
  });
});
