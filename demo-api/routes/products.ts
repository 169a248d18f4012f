/*
 * Serves shop products in two ways: staff read a club's products directly by id, while anyone can
 * reach a product through the registration it belongs to. Both end in `productRecord`, which
 * shapes the answer. The routes only read the store.
 */
import type { ShopProductRecord } from '../../src/app/core/records/registrations.ts';
import { anyone, get, roles } from '../core/api.ts';
import { findOr404, listOf, notFound } from '../core/records.ts';
import { db } from '../core/store.ts';
import type { Product } from '../data/products.ts';
import { inscriptionRecord, inscriptionsOf, productOf, staff } from '../domain/registrations.ts';

/**
 * Leaves out `clubId` by taking it out of the rest object, so the stored product itself is not
 * changed.
 */
const productRecord = ({ clubId: _clubId, ...product }: Product): ShopProductRecord => product;

const productsOf = (clubId: string) => db.products.filter((product) => product.clubId === clubId);

get('/clubs/:club/shop/product/all', roles(...staff, 'COA', 'COO'), ({ club }) =>
  productsOf(club.id).map(productRecord),
);

get('/clubs/:club/shop/product/:product/one', roles(...staff, 'EDI', 'COA', 'COO'), ({ club, params }) =>
  productRecord(findOr404(productsOf(club.id), params['product'], 'EPRODUCTNOTEXISTS')),
);

get('/clubs/:club/shop/product/:inscription', anyone, (call) => {
  const [inscription] = inscriptionsOf(call, [call.params['inscription']]);
  const product = productOf(inscription.id);
  // A sign-up needs the registration's own rules even if it is free.
  if (call.query['forInscription'] === 'true') {
    // Without a product the id is "-1", so the caller still gets an object that carries the
    // registration.
    return { ...(product ? productRecord(product) : { id: '-1' }), inscription: inscriptionRecord(inscription) };
  }
  if (!product) throw notFound('EPRODUCTNOTEXISTS');
  return productRecord(product);
});

get('/clubs/:club/shop/products/:inscriptions', anyone, (call) => {
  const products = inscriptionsOf(call, listOf(call.params['inscriptions'])).map(({ id }) => productOf(id));
  if (!products.some(Boolean)) throw notFound('EPRODUCTNOTEXISTS');
  // Null holds the place of a registration without a product, so positions still match the
  // registrations found. Only if none has a product is the request refused.
  return products.map((product) => (product ? productRecord(product) : null));
});

// Follows the order of the requested ids and skips ids that this club does not have, without an
// error.
get('/clubs/:club/shop/product/:products/some', roles(...staff), ({ club, params }) =>
  listOf(params['products']).flatMap((id) =>
    db.products.filter((product) => product.id === id && product.clubId === club.id).map(productRecord),
  ),
);
