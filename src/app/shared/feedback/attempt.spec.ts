/*
 * Checks which notices `PageAlerts` holds while writes run through `attempt` and after they end. A
 * `Subject` plays the response: completing it means success, and an `HttpErrorResponse` on it
 * means failure. A value put into `SILENT_WRITES` by hand makes a write count as slow, so no test
 * has to wait for that. The tests read the notices through `alerts`, which first gives the pending
 * promises time to run.
 */
import { HttpErrorResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Subject } from 'rxjs';
import { outcomeAt, outcomeUnknownKey } from '@core/requests/api-error';
import type { ErrorKeys } from '@core/requests/api-error';
import { PageAlerts } from '@core/page-alerts';
import { runningWritesInterceptor, SILENT_WRITES } from '@core/requests/running-writes';
import { submission } from '../forms/submission';
import { attempt, showSuccess } from './attempt';

/** What is said of a write that a second one would repeat. */
const unknown = { text: outcomeUnknownKey };

describe('the page alert of several actions at once', () => {
  /** Runs an action that says what it has done, as the screens do. */
  function start(done: string, errorKeys?: ErrorKeys | string) {
    const injector = TestBed.inject(Injector);
    const response = new Subject<void>();
    // `attempt` resolves with false after a failure, so the text in `done` follows a success
    // alone. The promise is not awaited, because the caller still has to end the response.
    void attempt(injector, response, errorKeys).then((hasSucceeded) => hasSucceeded && showSuccess(injector, done));
    return response;
  }
  const alerts = async () => {
    // The notices come after several awaited steps inside `attempt` and the `then` in `start`. A
    // real timer lets all of these run first.
    await new Promise((resolve) => setTimeout(resolve, 5));
    return TestBed.inject(PageAlerts)
      .notices()
      .map(({ type, mensaje }) => [type, mensaje]);
  };
  // `NEVER` does not end, so the silence lasts for the rest of the test.
  const keepSilent = () => TestBed.inject(SILENT_WRITES).next(NEVER);

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([runningWritesInterceptor])),
        provideHttpClientTesting(),
        provideRouter([]),
        provideTranslateService(),
      ],
    });
  });

  it('says of each that it waits for a response, until it comes', async () => {
    const first = start('first', { unanswered: outcomeAt('/sent') });
    start('second');
    // `attempt` subscribes to `slowed` before its first `await`, so both actions are listening by
    // now.
    keepSilent();
    const [firstWaits, secondWaits] = [
      ['warning', outcomeAt('/sent')],
      ['warning', unknown],
    ];
    expect(await alerts()).toEqual([firstWaits, secondWaits]);
    first.complete();
    // An action that has waited gives two successes: `attempt` replaces the warning with the
    // general one, and `start` adds its own text.
    const isDone = [
      ['success', 'module.shared.dialog.info.sucess-saved-information'],
      ['success', 'first'],
    ];
    expect(await alerts()).toEqual([secondWaits, ...isDone]);
    // This one ends before it counts as slow, so it gets no warning and only its own success.
    start('quick').complete();
    expect(await alerts()).toEqual([secondWaits, ...isDone, ['success', 'quick']]);
  });

  it.each([
    ['was refused', 400, 'refused'],
    ['got no answer', 0, unknown],
  ])('keeps telling that one %s when the other succeeds, until the next action', async (_case, status, message) => {
    // Status 400 finds its own key, while status 0 means that no answer came and takes
    // `unanswered`.
    const errorKeys = { 400: 'refused', unanswered: unknown };
    const [first, second] = [start('first', errorKeys), start('second')];
    first.error(new HttpErrorResponse({ status }));
    expect(await alerts()).toEqual([['danger', message]]);
    second.complete();
    const success = ['success', 'second'];
    expect(await alerts()).toEqual([['danger', message], success]);
    // The start of another action clears the failure but leaves the success. It stays open here,
    // so it adds nothing itself.
    start('next');
    expect(await alerts()).toEqual([success]);
  });

  it('leaves a failure that is explained elsewhere to that place', async () => {
    const response = new Subject<void>();
    const explain = vi.fn();
    // With `explain` given, `attempt` hands it the error instead of adding a notice.
    void attempt(TestBed.inject(Injector), response, undefined, explain);
    response.error(new HttpErrorResponse({ status: 400 }));
    expect(await alerts()).toEqual([]);
    expect(explain).toHaveBeenCalledOnce();
  });

  it('keeps telling that one got no answer whose write ends when the user opens another page', async () => {
    // Both keys could fit status 0. The expected message is that of `unanswered`, because the
    // write may have reached the server.
    const response = start('saved', { 0: 'refused', unanswered: outcomeAt('/sent') });
    // Acts like a request that is broken off: giving up ends the response with status 0.
    const giveUp = vi.fn(() => response.error(new HttpErrorResponse({ status: 0 })));
    TestBed.inject(SILENT_WRITES).next(Object.assign(new Subject<never>(), { giveUp }));
    // The navigation emits `NavigationStart`, on which `attempt` gives up the running action.
    await TestBed.inject(Router).navigateByUrl('/');
    expect(giveUp).toHaveBeenCalledOnce();
    expect(await alerts()).toEqual([['danger', outcomeAt('/sent')]]);
  });

  it('says once what several failures have in common', async () => {
    const failures = [start('first'), start('second')];
    // Neither action has error keys, so both fail with the same general message, which must appear
    // once.
    for (const failure of failures) failure.error(new HttpErrorResponse({ status: 400 }));
    expect(await alerts()).toEqual([['danger', 'global.state.action_failed']]);
  });

  it('keeps telling that one was refused when a form that was left succeeds', async () => {
    @Component({ template: '' })
    class FormComponent {
      readonly sending = submission();
    }
    const form = TestBed.createComponent(FormComponent);
    const response = new Subject<never>();
    void form.componentInstance.sending.run(() => response);
    TestBed.inject(SILENT_WRITES).next(response);
    // The order matters: the form is left while its write still runs, another action is refused,
    // and only then does the form's write succeed. That late success must not clear the refusal.
    form.destroy();
    start('refused').error(new HttpErrorResponse({ status: 400 }));
    response.complete();
    // Looks for the refusal alone, since the form's write may have notices of its own.
    expect(await alerts()).toContainEqual(['danger', 'global.state.action_failed']);
  });
});
