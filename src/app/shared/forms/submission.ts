import { LiveAnnouncer } from '@angular/cdk/a11y';
import {
  afterNextRender,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import { PristineChangeEvent } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { Router } from '@angular/router';
import { Action } from '@core/requests/action';
import { mayBeDone } from '@core/requests/api-error';
import type { ErrorKeys, Message } from '@core/requests/api-error';
import { openConfirmDialog } from '../dialogs/open-dialogs';
import { showFailure } from '../feedback/attempt';
import { isSame } from './changes';
import { focusInvalid } from './focus-invalid';
import { isLeft } from './go-on';
import { askBeforeLosing } from './unsaved-changes';

export interface Submission {
  /**
   * True while the action runs and the page that it has opened is loading. If a response is long in coming, the form is
   * released with a message, and the response is still taken when it comes.
   */
  readonly busy: Signal<boolean>;
  /** The message for the last failure, or "". An action may set it for a problem that it finds itself. */
  readonly error: WritableSignal<Message>;
  /**
   * Runs the action and waits for the promise or observable that it returns. Does nothing while busy; an invalid form
   * shows its errors and gets the focus instead. Returns whether the action ran and was carried out. If the user has left
   * the form by the time the action fails, the page alert shows the error. An action that reports its failure itself returns
   * false, and one that the user has taken back throws `StillEditing`, so that the form still counts as changed.
   *
   * If an action that must not happen twice may already have been carried out, running it again asks first.
   */
  run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean>;
}

export interface SubmissionOptions {
  /**
   * Tells whether something would be lost with the screen. Without it, a form counts whose values the user has changed
   * since they were sent. Nobody misses a filter or a sign-in, which never count.
   */
  isChanged?: () => boolean;
}

/**
 * Holds the state of sending a form. Call it in a component's field initializer. What the user has changed and not sent is
 * asked about before it is lost. A form that changes a stored record uses `recordEditor` instead.
 */
export function submission(
  form?: AbstractControl | (() => AbstractControl | null) | null,
  { isChanged }: SubmissionOptions = {},
): Submission {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const router = inject(Router);
  const controlOf = () => (typeof form === 'function' ? form() : form) ?? null;
  /** The form shows the state of the latest action, also if the user did not wait for the one before. */
  const latest = signal<Action | null>(null);
  const error = linkedSignal<Message>(() => latest()?.message() ?? '');
  /** The navigation that the latest action has begun. */
  const nextPage = signal<number | undefined>(undefined);
  const isOpening = () => !!nextPage() && router.currentNavigation()?.id === nextPage();
  const busy = computed(() => latest()?.state() === 'running' || isOpening());
  const typed = isChanged ? null : typedValues(controlOf);
  const mayLose = isChanged ?? typed!.isChanged;

  askBeforeLosing(() => !busy() && mayLose());
  // Whoever leaves the form may go and see whether a slow action was carried out.
  inject(DestroyRef).onDestroy(() => untracked(latest)?.giveUp());

  async function run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean> {
    if (busy()) return false;
    if (mayBeDone(error()) && !(await confirmRepeat())) return false;
    error.set('');
    const control = controlOf();
    if (control?.invalid) {
      showProblems(control);
      return false;
    }
    latest()?.giveUp();
    const sent = control?.getRawValue();
    const current = new Action(injector, errorKeys);
    latest.set(current);
    current.slowed.subscribe(() => injector.get(DestroyRef).destroyed && current.giveUp());
    const result = await current.start(action).ended;
    const isDone = current.state() === 'done' && result !== false;
    if (current !== latest()) return isDone;
    nextPage.set(router.currentNavigation()?.id);
    if (error() && isLeft(injector)) showFailure(injector, error());
    if (!isDone || error()) return false;
    // What was typed while these values were being sent has not been sent.
    if (control && isSame(control.getRawValue(), sent)) control.markAsPristine();
    else typed?.keep(sent);
    return true;
  }

  function showProblems(control: AbstractControl): void {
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
  }

  /** Who keeps clicking while a response is long in coming would otherwise send the form again once it is released. */
  async function confirmRepeat(): Promise<boolean> {
    const agrees = await openConfirmDialog(injector, { type: 'repeat-unanswered' });
    // The response may have come meanwhile.
    return agrees && !busy() && !!error();
  }

  return { busy, error, run };
}

/** Compares the values of a form with those that it had before the user began to change them. */
function typedValues(form: () => AbstractControl | null) {
  let before: unknown;
  effect((onCleanup) => {
    const control = form();
    // A control is marked right before it takes the value.
    const changes = control?.events.subscribe((event) => {
      if (event instanceof PristineChangeEvent && control.dirty) before = control.getRawValue();
    });
    onCleanup(() => changes?.unsubscribe());
  });
  return {
    isChanged(): boolean {
      const control = form();
      return !!control?.dirty && !isSame(control.getRawValue(), before);
    },
    keep(sent: unknown): void {
      before = sent;
    },
  };
}
