// Part of the initial bundle, so this file must not import Material.
import { InjectionToken, signal } from '@angular/core';
import type { Injector, Type } from '@angular/core';
import { TranslationService } from '@core/services/translation.service';
import { showMissingScript } from '../feedback/missing-script';
import type { DialogOptions } from './open-dialog';

/** Resolves with undefined if the dialog is dismissed, is already open or fails to load. */
export type DialogOpener<Data, Result> = (
  injector: Injector,
  ...rest: undefined extends Data ? [data?: Data, options?: DialogOptions] : [data: Data, options?: DialogOptions]
) => Promise<Result | undefined>;

/** How many dialogs are on their way. The root component shows it, so that a tap on a slow line does not seem lost. */
export const LOADING_DIALOGS = new InjectionToken('LOADING_DIALOGS', { factory: () => signal(0) });

/** Waits for a dialog's chunk and texts. Returns null if they fail to load, which the page alert then says. */
export async function loadDialog<Module>(injector: Injector, module: Promise<Module>): Promise<Module | null> {
  const loading = injector.get(LOADING_DIALOGS);
  loading.update((count) => count + 1);
  try {
    const [loaded] = await Promise.all([module, injector.get(TranslationService).loadAllTexts()]);
    return loaded;
  } catch {
    showMissingScript(injector);
    return null;
  } finally {
    loading.update((count) => count - 1);
  }
}

/**
 * Creates the function that loads a dialog on demand and opens it.
 *
 *     export const openTagDialog = dialogOpener<TagDialogData, TagRecord>(
 *       async () => (await import('../tags/tag-dialog.component')).TagDialogComponent,
 *       { size: 'modal-sm' },
 *     );
 */
export function dialogOpener<Data = undefined, Result = void>(
  load: () => Promise<Type<unknown>>,
  defaults?: DialogOptions,
): DialogOpener<Data, Result> {
  return async (injector, ...[data, options]) => {
    const loaded = await loadDialog(injector, Promise.all([load(), import('./open-dialog')]));
    if (!loaded) return undefined;
    const [component, { openDialog }] = loaded;
    return openDialog<Result>(injector, component, data, { ...defaults, ...options });
  };
}
