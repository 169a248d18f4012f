import { Component, input, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { SpinnerComponent } from './feedback/spinner.component';

/** An icon that fetches a file. While the file is on its way, it turns into a spinner and cannot be pressed again. */
@Component({
  selector: 'app-download-button',
  imports: [MatIconButton, MatTooltip, SpinnerComponent],
  template: `
    <button
      matIconButton
      type="button"
      disabledInteractive
      [disabled]="isBusy()"
      [matTooltip]="hint()"
      [attr.aria-label]="label() || hint()"
      (click)="start()"
    >
      @if (isBusy()) {
        <app-spinner size="inline" />
      } @else {
        <i class="fas fa-download" aria-hidden="true"></i>
      }
    </button>
  `,
  styles: `
    :host {
      display: inline-block;
      vertical-align: middle;
    }
  `,
})
export class DownloadButtonComponent<File> {
  readonly hint = input.required<string>();
  /** The button's name for screen readers, where the hint alone does not tell which file it is. */
  readonly label = input('');
  readonly file = input.required<File>();
  /** Reports its own failure. */
  readonly download = input.required<(file: File) => Promise<unknown>>();

  protected readonly isBusy = signal(false);

  protected async start(): Promise<void> {
    // The second of two quick clicks comes before the button is drawn anew.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    await this.download()(this.file()).finally(() => this.isBusy.set(false));
  }
}
