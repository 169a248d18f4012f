import { LiveAnnouncer } from '@angular/cdk/a11y';
import { afterNextRender, computed, DestroyRef, ElementRef, inject, Injector, signal, untracked } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { Router } from '@angular/router';
import { isObservable, lastValueFrom, Subject, take } from 'rxjs';
import { errorKey, mayBeDone, StillEditing, unansweredMessage } from '@core/requests/api-error';
import type { ErrorKeys, Message } from '@core/requests/api-error';
import { PageAlerts } from '@core/page-alerts';
import { watchSlowWrites } from '@core/requests/slow-writes';
import { GlobalVars } from '@globals/globals.variable';
import type { NavigateOptions } from '@globals/globals.variable';
import { openConfirmDialog } from '../dialogs/open-dialogs';
import { showFailure, showSuccess, watchSignOut } from '../feedback/attempt';
import { focusInvalid } from './focus-invalid';
import { askBeforeLosing } from './unsaved-changes';

export interface Submission {
  /**
   * True while the action runs and, once it has succeeded, while the next page is loading. If a response is long in
   * coming, the form is released with a message, and the response is still taken when it comes.
   */
  readonly busy: Signal<boolean>;
  /** The message for the last failure, or "". An action may set it for a problem that it finds itself. */
  readonly error: WritableSignal<Message>;
  /**
   * Runs the action and waits for the promise or observable that it returns. Does nothing while busy; an invalid form
   * shows its errors and gets the focus instead. Returns whether the action ran and was carried out. If the form is gone
   * by the time the action fails, the page alert shows the error. An action that reports its failure itself returns
   * false, and one that the user has taken back throws `StillEditing`, so that the form still counts as changed.
   *
   * If an action that must not happen twice may already have been carried out, running it again asks first.
   */
  run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean>;
  /**
   * Opens the page that follows the form. A user who has left the form while it was being sent stays where they are, and
   * the page alert tells them of the success.
   */
  goOn(address: string, options?: NavigateOptions): Promise<void>;
}

export interface SubmissionOptions {
  /** False for what nobody misses, such as a filter or a sign-in: the screen closes without a question. */
  asksBeforeLoss?: boolean;
}

/** One run of a form's action. */
class Run {
  /** A form whose response is long in coming is released until it comes. Once it is "sent", the next page may open. */
  readonly state = signal<'sending' | 'released' | 'sent' | 'over'>('sending');
  readonly hasSignedOut: () => boolean;

  /** `inputs` tells how much of what the user has entered it sends. */
  constructor(
    injector: Injector,
    readonly inputs: number,
  ) {
    this.hasSignedOut = watchSignOut(injector);
    injector.get(PageAlerts).beginAction();
  }
}

/**
 * Holds the state of sending a form. Call it in a component's field initializer. A form that was changed and not sent
 * since makes the application ask before it is left. A screen that keeps its values elsewhere passes a function that
 * tells whether they were changed; without an argument, whatever the user enters into a `<form>` of the component counts.
 */
export function submission(
  form?: AbstractControl | (() => AbstractControl | boolean | null),
  { asksBeforeLoss = true }: SubmissionOptions = {},
): Submission {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const destroyRef = inject(DestroyRef);
  const router = inject(Router);
  /** The form shows the state of the latest run, also if the user did not wait for the one before. */
  const latest = signal<Run | null>(null);
  const busy = computed(() => {
    const state = latest()?.state();
    // The form stays on screen until the next page has loaded, where a second click would send it again.
    return state === 'sending' || (state === 'sent' && !!router.currentNavigation());
  });
  const error = signal<Message>('');
  /** Emits when the user sends the form again or has left it. */
  const goesOn = new Subject<void>();
  /** How often the user has entered something that has not been sent. */
  let inputs = 0;

  if (asksBeforeLoss) {
    const noteInput = ({ type, target }: Event) => {
      if ((target as Element).closest(type === 'click' ? 'form [role=switch]' : 'form')) inputs++;
    };
    // Material's switch is a button, and its other widgets keep their events to themselves.
    for (const type of ['input', 'click']) host.addEventListener(type, noteInput, { capture: true });
    askBeforeLosing(() => !busy() && isChanged());
  }

  destroyRef.onDestroy(() => untracked(stopWaiting));

  /** Whoever has left the form while it had no response reads in the page alert that its outcome is unknown. */
  function stopWaiting(): void {
    if (latest()?.state() !== 'released' || latest()?.hasSignedOut()) return;
    latest.set(null);
    showFailure(injector, error());
    goesOn.next();
  }

  function isChanged(): boolean {
    const subject = typeof form === 'function' ? form() : form;
    if (subject === undefined) return inputs > 0;
    return typeof subject === 'object' ? !!subject?.dirty : subject;
  }

  async function run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean> {
    if (busy()) return false;
    if (mayBeDone(error()) && !(await confirmRepeat())) return false;
    error.set('');
    const subject = typeof form === 'function' ? form() : form;
    const control = typeof subject === 'object' ? subject : null;
    if (control?.invalid) {
      const { activeElement } = host.ownerDocument;
      const known = activeElement?.closest('mat-form-field')?.querySelector('mat-error');
      control.markAllAsTouched();
      // The invalid field may be in a section that only appears with the next render.
      const showProblem = () => {
        focusInvalid(host);
        // Otherwise nothing would have changed, and a screen reader would stay silent.
        if (known?.isConnected && activeElement === host.ownerDocument.activeElement)
          void injector.get(LiveAnnouncer).announce(known.textContent.trim(), 'assertive');
      };
      afterNextRender(showProblem, { injector });
      return false;
    }
    goesOn.next();
    const current = new Run(injector, inputs);
    latest.set(current);
    const patience = watchSlowWrites(injector, goesOn).subscribe((write) => {
      if (current !== latest()) return;
      current.state.set(write ? 'released' : 'sending');
      error.set(write ? unansweredMessage(write, errorKeys) : '');
      if (destroyRef.destroyed) stopWaiting();
    });
    let failure: Message = '';
    let outcome: unknown;
    try {
      const result = action();
      outcome = await (isObservable(result) ? lastValueFrom(result, { defaultValue: null }) : result);
    } catch (reason) {
      if (reason instanceof StillEditing) outcome = false;
      else failure = errorKey(reason, errorKeys);
    }
    patience.unsubscribe();
    if (current.hasSignedOut()) {
      // The page is being left, which must not raise a question.
      current.state.set('sent');
      return false;
    }
    const isDone = !failure && outcome !== false;
    if (current !== latest()) return isDone;
    if (failure) error.set(failure);
    if (error()) current.state.set('over');
    else end(current, isDone, control);
    if (destroyRef.destroyed && error()) showFailure(injector, error());
    return isDone && !error();
  }

  function end(current: Run, isSaved: boolean, control: AbstractControl | null): void {
    if (isSaved) {
      inputs -= current.inputs;
      // What was typed meanwhile has not been sent.
      if (!inputs) control?.markAsPristine();
    }
    current.state.set('sent');
    endWithNavigation(current);
  }

  /** Without a next page, or if that fails, the screen stays, and what is entered from now on counts as changed again. */
  function endWithNavigation(current: Run): void {
    setTimeout(() => {
      if (!router.currentNavigation()) current.state.set('over');
      else router.events.pipe(take(1)).subscribe(() => endWithNavigation(current));
    });
  }

  /** Who keeps clicking while a response is long in coming would otherwise send the form again once it is released. */
  async function confirmRepeat(): Promise<boolean> {
    const agrees = await openConfirmDialog(injector, { type: 'repeat-unanswered' });
    // The response may have come meanwhile.
    return agrees && !busy() && !!error();
  }

  async function goOn(address: string, options?: NavigateOptions): Promise<void> {
    if (latest()?.hasSignedOut()) return;
    if (!destroyRef.destroyed) await injector.get(GlobalVars).navigate(address, options);
    else showSuccess(injector);
  }

  return { busy, error, run, goOn };
}
