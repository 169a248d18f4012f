import { afterNextRender, Component, DestroyRef, inject, input, viewChild } from '@angular/core';
import type { ElementRef } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Meta } from '@angular/platform-browser';
import { TranslatePipe } from '@ngx-translate/core';
import type { CardGatewayForm } from '@communications/api-payment.service';
import { environment } from '@environments/environment';

/** Returns whether a response holds both fields that the gateway needs. */
export const isGatewayForm = (form: Partial<CardGatewayForm> | undefined): form is CardGatewayForm =>
  !!form?.Ds_MerchantParameters && !!form.Ds_Signature;

/** Posts a form that the platform has signed to the card gateway. */
@Component({
  selector: 'app-gateway-form',
  imports: [MatButton, TranslatePipe],
  template: `
    <form #form id="hiddenForm" method="POST" [action]="action" [target]="verb() ? '_blank' : '_self'" rel="noopener">
      <input type="hidden" name="Ds_SignatureVersion" value="HMAC_SHA256_V1" />
      <input type="hidden" name="Ds_MerchantParameters" [value]="fields().Ds_MerchantParameters" />
      <input type="hidden" name="Ds_Signature" [value]="fields().Ds_Signature" />
      @if (verb(); as verb) {
        <button matButton="filled" type="submit">{{ verb | translate }}</button>
      }
    </form>
  `,
})
export class GatewayFormComponent {
  readonly fields = input.required<CardGatewayForm>();
  /** The button of a form that opens a new window, which browsers allow only for a click. Any other is sent at once. */
  readonly verb = input('');

  protected readonly action = environment.redsys.url;
  private readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');

  constructor() {
    // The page's URL holds the payment token, which must not travel along as the referrer.
    const meta = inject(Meta);
    meta.updateTag({ name: 'referrer', content: 'no-referrer' });
    inject(DestroyRef).onDestroy(() =>
      meta.updateTag({ name: 'referrer', content: 'strict-origin-when-cross-origin' }),
    );
    afterNextRender(() => {
      if (!this.verb()) this.form().nativeElement.submit();
    });
  }
}
