/*
 * Reads and saves the shop products of the current club. Each method sends one request, whose
 * address is built from `this.club` at the call, and keeps no copy of the answer.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Id, ShopProductBody, ShopProductRecord } from '@core/records';
import { ApiClient, at, query } from './rest';

/** The products of a club's shop, including those that hold a registration's prices. */
@Injectable({ providedIn: 'root' })
export class ApiStoreService extends ApiClient {
  getAllProducts(allowInscriptions = false): Observable<ShopProductRecord[]> {
    // False becomes undefined, so the parameter is omitted instead of being sent as `false`.
    const filter = query({ allowInscriptions: allowInscriptions || undefined });
    return this.rest.get(at`/clubs/${this.club}/shop/product/all${filter}`);
  }

  getPublicProducts(): Observable<ShopProductRecord[]> {
    return this.rest.get(at`/clubs/${this.club}/shop/product/public`);
  }

  getOneProduct(product: Id): Observable<ShopProductRecord> {
    return this.rest.get(at`/clubs/${this.club}/shop/product/${product}/one`);
  }

  getSomeProduct(products: Id | Id[], forInscription = false): Observable<ShopProductRecord[]> {
    const filter = query({ forInscription: forInscription || undefined });
    // A single id and a list take the same place in the path, and the answer is typed as a list in
    // both cases.
    return this.rest.get(at`/clubs/${this.club}/shop/product/${products}/some${filter}`);
  }

  /** Updates the product if it has an id, otherwise creates it. */
  createProduct(product: ShopProductBody): Observable<ShopProductRecord> {
    return this.rest.post(at`/clubs/${this.club}/shop/product`, product);
  }

  getProductOfInscription(registration: Id): Observable<ShopProductRecord | null> {
    // The id in this path is that of a registration, not of a product; `getOneProduct` differs by
    // its `/one` ending. The result may be null, so callers have to check it.
    return this.rest.silentRaw.get(at`/clubs/${this.club}/shop/product/${registration}`);
  }
}
