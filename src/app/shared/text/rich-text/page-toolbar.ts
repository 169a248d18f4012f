import { isPlatformBrowser } from '@angular/common';
import { PLATFORM_ID } from '@angular/core';
import type { Injector } from '@angular/core';
import type { PageEditorFactory } from './page-editor';

/** Loads the factory of page editors on demand. Returns null on the rendering server, which has no editor. */
export async function getQuillPageToolbar(injector: Injector): Promise<PageEditorFactory | null> {
  if (!isPlatformBrowser(injector.get(PLATFORM_ID))) return null;
  return (await import('./page-editor')).pageEditorFactory(injector);
}
