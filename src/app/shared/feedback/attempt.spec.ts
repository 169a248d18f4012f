import { HttpClient, HttpErrorResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, NEVER, Subject } from 'rxjs';
import { outcomeAt, outcomeUnknownKey } from '@core/requests/api-error';
import type { ErrorKeys } from '@core/requests/api-error';
import { PageAlerts } from '@core/page-alerts';
import { runningWritesInterceptor, SILENT_WRITES } from '@core/requests/running-writes';
import { GlobalVars } from '@globals/globals.variable';
import { submission } from '../forms/submission';
import { attempt, showSuccess, silenceActions } from './attempt';

/** What is said of a write that a second one would repeat. */
const unknown = { text: outcomeUnknownKey };

describe('the page alert of several actions at once', () => {
  /** Runs an action that says what it has done, as the screens do. */
  function start(done: string, errorKeys?: ErrorKeys | string) {
    const injector = TestBed.inject(Injector);
    const response = new Subject<void>();
    void attempt(injector, response, errorKeys).then((hasSucceeded) => hasSucceeded && showSuccess(injector, done));
    return response;
  }
  const alert = async () => {
    await new Promise((resolve) => setTimeout(resolve, 5));
    const { type, mensaje } = TestBed.inject(GlobalVars).alerts;
    return mensaje && [type, mensaje];
  };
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

  it.each([
    ['the same message', undefined, unknown],
    ['another message', { unanswered: outcomeAt('/sent') }, outcomeAt('/sent')],
  ])('says that one waits until that one is answered, with %s', async (_case, errorKeys, message) => {
    const second = start('second', errorKeys);
    const first = start('first');
    keepSilent();
    expect(await alert()).toEqual(['danger', unknown]);
    first.complete();
    expect(await alert()).toEqual(['danger', message]);
    start('quick').complete();
    expect(await alert()).toEqual(['danger', message]);
    second.complete();
    expect(await alert()).toEqual(['success', 'second']);
  });

  it.each([
    ['was refused', 400, 'refused'],
    ['got no answer', 0, unknown],
  ])('keeps telling that one %s when the other succeeds, until the next action', async (_case, status, message) => {
    const errorKeys = { 400: 'refused', unanswered: unknown };
    const [first, second] = [start('first', errorKeys), start('second')];
    keepSilent();
    first.error(new HttpErrorResponse({ status }));
    expect(await alert()).toEqual(['danger', message]);
    second.complete();
    expect(await alert()).toEqual(['danger', message]);
    start('again').complete();
    expect(await alert()).toEqual(['success', 'again']);
  });

  it('keeps telling that one got no answer when others end that would say the same', async () => {
    const errorKeys = { 400: 'refused', unanswered: outcomeAt('/sent') };
    const [lost, saved, waiting] = [start('lost', errorKeys), start('saved', errorKeys), start('waiting')];
    const explained = new Subject<void>();
    const explain = vi.fn();
    void attempt(TestBed.inject(Injector), explained, errorKeys, explain);
    keepSilent();
    lost.error(new HttpErrorResponse({ status: 0 }));
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
    saved.complete();
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
    waiting.complete();
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
    explained.error(new HttpErrorResponse({ status: 400 }));
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
    expect(explain).toHaveBeenCalledOnce();
  });

  it('tells again that one got no answer once another has been answered that kept silent later', async () => {
    const [lost, slow] = [start('lost', { unanswered: outcomeAt('/sent') }), start('slow')];
    lost.error(new HttpErrorResponse({ status: 0 }));
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
    keepSilent();
    expect(await alert()).toEqual(['danger', unknown]);
    slow.complete();
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
  });

  it('keeps telling that one got no answer whose write ends when the user opens another page', async () => {
    const response = start('saved', { 0: 'refused', unanswered: outcomeAt('/sent') });
    const giveUp = vi.fn(() => response.error(new HttpErrorResponse({ status: 0 })));
    TestBed.inject(SILENT_WRITES).next(Object.assign(new Subject<never>(), { giveUp }));
    await TestBed.inject(Router).navigateByUrl('/');
    expect(giveUp).toHaveBeenCalledOnce();
    expect(await alert()).toEqual(['danger', outcomeAt('/sent')]);
  });

  it('says that an action has succeeded whose late response replaced the failure of another', async () => {
    const [slow, refused] = [start('slow'), start('refused')];
    refused.error(new HttpErrorResponse({ status: 400 }));
    await alert();
    keepSilent();
    expect(await alert()).toEqual(['danger', unknown]);
    slow.complete();
    expect(await alert()).toEqual(['success', 'slow']);
  });

  it('no longer tells of a failure once the next action has begun', async () => {
    start('first').error(new HttpErrorResponse({ status: 400 }));
    expect(await alert()).toEqual(['danger', 'global.state.action_failed']);
    start('next');
    expect(await alert()).toBe('');
  });

  it('shows a failure and a remark one after the other, whichever comes first', async () => {
    const alerts = TestBed.inject(PageAlerts);
    const failure = { type: 'danger', mensaje: 'refused' };
    const remark = { type: 'warning', mensaje: 'check this', isRemark: true };
    for (const notices of [
      [failure, remark],
      [remark, failure],
    ]) {
      notices.forEach((notice) => alerts.add(notice));
      expect(await alert()).toEqual(['danger', 'refused']);
      alerts.close();
      expect(await alert()).toEqual(['warning', 'check this']);
      alerts.close();
      expect(await alert()).toBe('');
    }
  });

  it('is empty for whoever uses the tab after a sign-out, however late the former user’s responses come', async () => {
    const [saved, refused] = [start('saved'), start('refused')];
    // This screen waits for the response itself, and reports the success right after it.
    void firstValueFrom(TestBed.inject(HttpClient).put('/direct', {})).then(() =>
      showSuccess(TestBed.inject(Injector), 'direct'),
    );
    keepSilent();
    expect(await alert()).toEqual(['danger', unknown]);
    silenceActions(TestBed.inject(Injector));
    expect(await alert()).toBe('');
    keepSilent();
    expect(await alert()).toBe('');

    TestBed.inject(HttpTestingController).expectOne('/direct').flush({});
    saved.complete();
    refused.error(new HttpErrorResponse({ status: 400 }));
    expect(await alert()).toBe('');
    start('next user').complete();
    expect(await alert()).toEqual(['success', 'next user']);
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
    form.destroy();
    start('refused').error(new HttpErrorResponse({ status: 400 }));
    const failure = await alert();
    response.complete();
    expect(await alert()).toEqual(failure);
    expect(failure).toEqual(['danger', 'global.state.action_failed']);
  });
});
