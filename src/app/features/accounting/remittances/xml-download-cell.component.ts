/*
 * Passes the remittance of its table cell to the shared download button, together with the
 * function that fetches the file and reports a failure.
 */
import { Component, inject, Injector, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SepaRemittance } from '@core/records';
import { DownloadButtonComponent } from '@shared/download-button.component';
import { attempt } from '@shared/feedback/attempt';
import { downloadRemittance } from './download';

/** The button that downloads a remittance's bank file. A click on it is not a click on its row. */
@Component({
  selector: 'app-sepa-xml-download-cell',
  imports: [DownloadButtonComponent, TranslatePipe],
  template: `
    <app-download-button
      [hint]="'module.accounting.download-sepa' | translate"
      [file]="value()"
      [download]="download"
      (click)="$event.stopPropagation()"
    />
  `,
})
export class SepaXmlDownloadCell {
  private readonly injector = inject(Injector);

  readonly value = input.required<SepaRemittance>();

  /**
   * An arrow function in a field, because the template hands it over without calling it. A plain
   * method would lose this, and with it the injector, once the button ran it.
   */
  protected readonly download = (remittance: SepaRemittance) =>
    attempt(this.injector, downloadRemittance(this.injector, remittance), 'global.state.load_failed');
}
