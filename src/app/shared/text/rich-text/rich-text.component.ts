/*
 * Wraps a Quill editor as an Angular form control. The form may set a value or a disabled state
 * before the editor has loaded, so both are kept in the component and applied once the `quill`
 * signal is set. Loading starts after the first render and can be started again from the failure
 * notice. In the other direction, an edit by the user is turned into HTML and handed to the
 * callback that the form has registered.
 */
import type { ElementRef } from '@angular/core';
import {
  afterNextRender,
  Component,
  effect,
  forwardRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import type Quill from 'quill';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { isBlankHtml } from '../blank-html';
import { htmlOf } from './editor-html';
import { loadQuill, localize, showHtml, tellLosses } from './load-quill';
import { getQuillInjuriesToolbar, getQuillPublicationsToolbar } from './toolbars';

/** A rich text form field. Its control holds HTML, or "" when it shows nothing. */
@Component({
  selector: 'app-rich-text',
  imports: [LoadFailedComponent],
  template: `
    @if (hasFailed()) {
      <app-load-failed (retry)="start()" />
    }
    <div [hidden]="hasFailed()"><div #place></div></div>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => RichTextComponent), multi: true }],
})
export class RichTextComponent implements ControlValueAccessor {
  private readonly injector = inject(Injector);
  private readonly place = viewChild.required<ElementRef<HTMLElement>>('place');

  /** The toolbar preset. */
  readonly toolbar = input<'publications' | 'injuries'>('publications');
  readonly placeholder = input('');

  protected readonly hasFailed = signal(false);
  private readonly quill = signal<Quill | null>(null);
  private readonly isDisabled = signal(false);
  /**
   * The last value the form has written. Edits by the user do not change it.
   */
  private html = '';
  private onChange: (html: string) => void = () => undefined;
  private onTouched: () => void = () => undefined;

  constructor() {
    afterNextRender(() => this.start());
    // Runs again when the editor arrives or the disabled state changes, so either may come first.
    effect(() => this.quill()?.enable(!this.isDisabled()));
  }

  writeValue(html: string | null): void {
    this.html = html ?? '';
    this.show();
  }

  registerOnChange(onChange: (html: string) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(onTouched: () => void): void {
    this.onTouched = onTouched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled.set(isDisabled);
  }

  protected async start(): Promise<void> {
    this.hasFailed.set(false);
    try {
      const Editor = await loadQuill();
      const options = this.options();
      // The template hides this element on failure and does not remove it, so a retry still finds
      // it.
      const place = this.place().nativeElement;
      const quill = new Editor(place, { ...options, bounds: place, placeholder: this.placeholder() });
      localize(quill, this.injector, this.placeholder());
      tellLosses(quill, this.injector);
      quill.on('text-change', (_change, _former, source) => {
        // Passing on other changes would mark the form as changed without an edit.
        if (source !== 'user') return;
        const html = htmlOf(quill.root);
        // An emptied Quill editor still holds `<p><br></p>`, which a required field would accept
        // as a value.
        this.onChange(isBlankHtml(html) ? '' : html);
      });
      quill.on('selection-change', (selection) => {
        // Quill reports a null selection when the editor loses the focus.
        if (!selection) this.onTouched();
      });
      this.quill.set(quill);
      // Shows a value that `writeValue` stored while the editor was still loading, when `show` did
      // nothing.
      this.show();
    } catch {
      this.hasFailed.set(true);
    }
  }

  private options() {
    return this.toolbar() === 'injuries' ? getQuillInjuriesToolbar() : getQuillPublicationsToolbar();
  }

  /** The editor keeps only the formats it supports and drops any other stored markup. */
  private show(): void {
    const quill = this.quill();
    if (quill) showHtml(quill, this.html);
  }
}
