/*
 * Formats money for templates. The pipe is pure, so Angular runs it again only for another payment
 * or array reference, not after a change inside one.
 */
import { inject, Pipe } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { totalOf } from './payment-choices';
import type { PriceOptionChoice } from './payment-choices';

/** Writes one payment ("10 cuotas de 12,10 €"), or the sum of a list of them. Tax is included. */
@Pipe({ name: 'price' })
export class PricePipe implements PipeTransform {
  private readonly globalVars = inject(GlobalVars);
  private readonly translateService = inject(TranslateService);

  transform(payment: PriceOptionChoice | PriceOptionChoice[]): string {
    // A list adds up each `charge.total`, with 0 for a null charge, while a single payment shows
    // `charge.amount`.
    if (Array.isArray(payment)) return this.globalVars.getFormattedStringMoney(totalOf(payment));
    if (!payment.charge) return '';
    const amount = this.globalVars.getFormattedStringMoney(payment.charge.amount);
    if (!payment.recurrent) return amount;
    // The placeholders are blanked, leaving only the wording, because the count and the amount are
    // joined around it below.
    const dues = this.translateService.instant('module.registrations.payment.recursive_payment', {
      cuotes: '',
      price: '',
      symbol: '',
    });
    return `${payment.charge.dues} ${dues} ${amount}`;
  }
}
