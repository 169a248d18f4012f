/*
 * Loads the product, if the address names one, together with the taxes, and builds the forms of
 * both phases from them in one go. The phase signal decides which child is shown, and each child
 * gets its form from the draft. Since the forms live in the draft and not in the children, they
 * survive the switch between phases. The numbered buttons lead only backwards: in phase 2 just
 * button 1 can be pressed, and the way forward is the finished output of the first phase.
 */
import { Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { forkJoin, map, of, tap } from 'rxjs';
import { ApiAccountingService } from '@communications/api-accounting.service';
import { ApiStoreService } from '@communications/api-store.service';
import { StoreService } from '@features/store/store.service';
import { usePage } from '@layout/use-page';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ProductConfiguration } from './configuration-form';
import { informationForm } from './information-form';
import { NotStoredNoticeComponent } from './not-stored-notice.component';
import { ProductCreateConfigurationComponent } from './product-create-configuration.component';
import { ProductCreateInformationComponent } from './product-create-information.component';

/** Leads through the phases of a product. It owns their forms, so going back loses nothing. */
@Component({
  selector: 'app-store-create-product',
  imports: [
    LoadStateComponent,
    NotStoredNoticeComponent,
    ProductCreateConfigurationComponent,
    ProductCreateInformationComponent,
  ],
  template: `
    @if (draft.hasValue()) {
      <ol class="plain">
        @for (mark of [1, 2, 3]; track mark) {
          <li>
            <button
              type="button"
              [class.selected]="mark === phase()"
              [attr.aria-current]="mark === phase() ? 'step' : null"
              [disabled]="mark >= phase()"
              (click)="phase.set(mark)"
            >
              {{ mark }}
            </button>
          </li>
        }
      </ol>
      @if (phase() === 1) {
        <app-not-stored-notice />
        <app-product-create-information [form]="draft.value().information" (finished)="phase.set(2)" />
      } @else {
        <app-product-create-configuration [configuration]="draft.value().configuration" [taxes]="draft.value().taxes" />
      }
    } @else {
      <app-load-state [of]="draft" />
    }
  `,
  styleUrl: './store-create-product.component.scss',
})
export default class StoreCreateProductComponent {
  private readonly apiAccountingService = inject(ApiAccountingService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly storeService = inject(StoreService);
  /**
   * Null when the route has no such parameter, which makes the draft start from an empty product.
   */
  private readonly productId = inject(ActivatedRoute).snapshot.paramMap.get('productId');

  protected readonly phase = signal(1);
  protected readonly draft = rxResource({
    // forkJoin waits for both sources, so a new product needs of(null) in place of a request; a
    // source that ends without a value would leave the draft without one. The product goes to
    // StoreService before the draft appears, because the first phase reads it there on submit, and
    // null clears a product left from before. The first tax is the default, or null if there are
    // none. Running this again would build new forms and drop what was typed.
    stream: () =>
      forkJoin([
        this.productId ? this.apiStoreService.getOneProduct(this.productId) : of(null),
        this.apiAccountingService.getAllTaxes(),
      ]).pipe(
        tap(([product]) => this.storeService.setProduct(product)),
        map(([product, taxes]) => ({
          taxes,
          information: informationForm(product ?? undefined),
          configuration: new ProductConfiguration(taxes.at(0)?.id ?? null),
        })),
      ),
  });

  constructor() {
    usePage({ title: 'module.store.new_product', customLink: null, backLink: true });
  }
}
