import { LiveAnnouncer } from '@angular/cdk/a11y';
import {
  afterNextRender,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { Router } from '@angular/router';
import { Action } from '@core/requests/action';
import { mayBeDone } from '@core/requests/api-error';
import type { ErrorKeys, Message } from '@core/requests/api-error';
import { GlobalVars } from '@globals/globals.variable';
import type { NavigateOptions } from '@globals/globals.variable';
import { openConfirmDialog } from '../dialogs/open-dialogs';
import { showFailure, showSuccess } from '../feedback/attempt';
import { afterNavigation, isStillOpen } from './after-navigation';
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
  goOn(address: string, options?: NavigateOptions & { success?: Message }): Promise<void>;
}

export interface SubmissionOptions {
  /** False for what nobody misses, such as a filter or a sign-in: the screen closes without a question. */
  asksBeforeLoss?: boolean;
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
  /** The form shows the state of the latest action, also if the user did not wait for the one before. */
  const latest = signal<Action | null>(null);
  const error = linkedSignal<Message>(() => latest()?.message() ?? '');
  const mayOpenPage = signal(false);
  const busy = computed(() => {
    const state = latest()?.state();
    // The form stays on screen until the next page has loaded, where a second click would send it again.
    return state === 'running' || (state === 'done' && !error() && mayOpenPage() && !!router.currentNavigation());
  });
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

  // Whoever leaves the form may go and see whether a slow action was carried out.
  destroyRef.onDestroy(() => untracked(latest)?.giveUp());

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
        // A screen reader stays silent about an error that was there before.
        if (known?.isConnected && activeElement === host.ownerDocument.activeElement)
          void injector.get(LiveAnnouncer).announce(known.textContent.trim(), 'assertive');
      };
      afterNextRender(showProblem, { injector });
      return false;
    }
    latest()?.giveUp();
    const sentInputs = inputs;
    const current = new Action(injector, errorKeys);
    latest.set(current);
    mayOpenPage.set(true);
    current.slowed.subscribe(() => destroyRef.destroyed && current.giveUp());
    const result = await current.start(action).ended;
    const isDone = current.state() === 'done' && result !== false;
    // Whoever is on the way to another page reads there why the action failed.
    if (error()) await isStillOpen(injector);
    if (current !== latest()) return isDone;
    // Without a next page, or if that fails, the screen stays, and what is entered from now on counts as changed again.
    afterNavigation(router, () => mayOpenPage.set(false));
    if (destroyRef.destroyed && error()) showFailure(injector, error());
    if (!isDone || error()) return false;
    inputs -= sentInputs;
    // What was typed meanwhile has not been sent.
    if (!inputs) control?.markAsPristine();
    return true;
  }

  /** Who keeps clicking while a response is long in coming would otherwise send the form again once it is released. */
  async function confirmRepeat(): Promise<boolean> {
    const agrees = await openConfirmDialog(injector, { type: 'repeat-unanswered' });
    // The response may have come meanwhile.
    return agrees && !busy() && !!error();
  }

  async function goOn(address: string, { success, ...options }: Parameters<Submission['goOn']>[1] = {}): Promise<void> {
    const mayReplace = await isStillOpen(injector);
    if (mayReplace) await injector.get(GlobalVars).navigate(address, options);
    else showSuccess(injector, success);
  }

  return { busy, error, run, goOn };
}
