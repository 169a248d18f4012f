import { afterNextRender, computed, DestroyRef, ElementRef, inject, Injector, signal } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { Router } from '@angular/router';
import { isObservable, lastValueFrom } from 'rxjs';
import { errorKey } from '@core/api-error';
import type { ErrorKeys } from '@core/api-error';
import { showFailure } from '../feedback/attempt';
import { focusInvalid } from './focus-invalid';

export interface Submission {
  /** True while the action runs and, once it has succeeded, while the next page is loading. */
  readonly busy: Signal<boolean>;
  /** The catalogue key of the last failure, or "". An action may set it for a problem that it finds itself. */
  readonly error: WritableSignal<string>;
  /**
   * Runs the action and waits for the promise or observable that it returns. Does nothing while busy; an invalid form
   * shows its errors and gets the focus instead. Returns whether the action ran and ended without an error. If the
   * form is gone by the time the action fails, the page alert shows the error.
   */
  run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean>;
}

/** Holds the state of sending a form. Call it in a component's field initializer; a lone button needs no form. */
export function submission(form?: AbstractControl | (() => AbstractControl | null)): Submission {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const injector = inject(Injector);
  const destroyRef = inject(DestroyRef);
  const router = inject(Router);
  const state = signal<'idle' | 'sending' | 'sent'>('idle');
  // The form stays on screen until the next page has loaded, where a second click would send it again.
  const busy = computed(() => state() === 'sending' || (state() === 'sent' && !!router.currentNavigation()));
  const error = signal('');

  async function run(action: () => unknown, errorKeys?: ErrorKeys | string): Promise<boolean> {
    if (busy()) return false;
    error.set('');
    const control = typeof form === 'function' ? form() : form;
    if (control?.invalid) {
      control.markAllAsTouched();
      // The invalid field may be in a section that only appears with the next render.
      afterNextRender(() => focusInvalid(host), { injector });
      return false;
    }
    state.set('sending');
    try {
      const result = action();
      await (isObservable(result) ? lastValueFrom(result, { defaultValue: null }) : result);
    } catch (failure) {
      error.set(errorKey(failure, errorKeys));
    }
    state.set(error() ? 'idle' : 'sent');
    if (error() && destroyRef.destroyed) showFailure(injector, error());
    return !error();
  }

  return { busy, error, run };
}
