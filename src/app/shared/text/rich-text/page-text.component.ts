import { afterNextRender, Component, DestroyRef, inject, Injector, input, signal } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { getQuillPageToolbar } from './page-toolbar';

/**
 * The page editor as a form field; a screen has at most one. It reads its control once, and writes to it only when the
 * text is edited, so a stored text that nobody touches stays exactly as it was.
 */
@Component({
  selector: 'app-page-text',
  imports: [LoadFailedComponent],
  template: `
    @if (hasFailed()) {
      <app-load-failed (retry)="start()" />
    }
    <div><div id="quill"></div></div>
  `,
  styles: ':host { display: block; min-width: 0; }',
})
export class PageTextComponent {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  readonly control = input.required<FormControl<string>>();

  protected readonly hasFailed = signal(false);

  constructor() {
    afterNextRender(() => this.start());
  }

  protected async start(): Promise<void> {
    this.hasFailed.set(false);
    try {
      const createEditor = await getQuillPageToolbar(this.injector);
      if (!createEditor || this.destroyRef.destroyed) return;
      const editor = createEditor('#quill', this.control().value);
      editor.quill.on('text-change', () => {
        this.control().markAsDirty();
        this.control().setValue(editor.html);
      });
    } catch {
      this.hasFailed.set(true);
    }
  }
}
