import { afterRenderEffect, booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/services/app.service';
import { LoadFailedComponent } from '@shared/feedback/load-failed.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { LongDayPipe } from '../eligibility/opening-days';
import { RegistrationBasket } from './registration-basket.service';

/** Draws the basket, in a side column or inside the fixed summary of a phone. */
@Component({
  selector: 'app-registration-public-widget',
  imports: [LabelPipe, LoadFailedComponent, LongDayPipe, MatButton, MatIconButton, TranslatePipe],
  templateUrl: './registration-public-widget.component.html',
  styleUrl: './registration-public-widget.component.scss',
  host: { '[class.boxed]': '!fixedSummary()' },
})
export class RegistrationPublicWidgetComponent {
  private readonly appService = inject(AppService);
  protected readonly basket = inject(RegistrationBasket);

  /** The fixed summary has its own heading and button. */
  readonly fixedSummary = input(false, { transform: booleanAttribute });

  protected readonly offersContinue = computed(() => {
    const step = this.basket.step();
    return !this.fixedSummary() && (step === 2 || (step === 1 && this.basket.inscriptions().length > 0));
  });

  constructor() {
    // The side column must know its new height to keep the button in reach.
    afterRenderEffect(() => {
      this.basket.inscriptions();
      this.basket.groups();
      this.appService.broadcast('asideReload', { position: 'right' });
    });
  }

  protected goOn(): void {
    if (this.basket.step() === 2) this.basket.checks.next();
    else void this.basket.goOn();
  }
}
