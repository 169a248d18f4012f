/*
 * Shares the edited product and its id across the application. The two are set separately, so
 * callers have to keep them in step. A change of club resets both, to '-1' and null, so that no
 * product carries over.
 */
import { Injectable } from '@angular/core';
import { live } from '@core/live';
import type { Id, ShopProductRecord } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';

/** The shop product being edited. */
@Injectable({ providedIn: 'root' })
export class StoreService {
  private readonly state = live({ productId: '-1', product: null as ShopProductRecord | null });

  constructor() {
    onClubChange(() => Object.assign(this.state, { productId: '-1', product: null }));
  }

  setProductId(id: Id): void {
    this.state.productId = id;
  }

  getProductId(): Id {
    return this.state.productId;
  }

  setProduct(product: ShopProductRecord | null): void {
    this.state.product = product;
  }

  getProduct(): ShopProductRecord | null {
    return this.state.product;
  }
}
