import { Component, inject, Injector, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import type { SepaRemittance } from '@core/records';
import { downloadRemittance } from './download';

/** The button that downloads a remittance's bank file. A click on it is not a click on its row. */
@Component({
  selector: 'app-sepa-xml-download-cell',
  imports: [MatIconButton, MatTooltip, TranslatePipe],
  template: `
    @let text = 'module.accounting.download-sepa' | translate;
    <button matIconButton type="button" [matTooltip]="text" [attr.aria-label]="text" (click)="download($event)">
      <i class="fas fa-download" aria-hidden="true"></i>
    </button>
  `,
})
export class SepaXmlDownloadCell {
  private readonly injector = inject(Injector);

  readonly value = input.required<SepaRemittance>();

  protected async download(click: Event): Promise<void> {
    click.stopPropagation();
    await downloadRemittance(this.injector, this.value());
  }
}
