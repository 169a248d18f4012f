/*
 * Serves a club's banners to visitors and lets site editors manage them. A banner sits in one of
 * three positions and has an order within it; the image is kept apart from the record, under a
 * path made from the banner's club and id. Routes with `:banners` can act on several at once.
 */
import { anyone, del, get, post, put, Refusal } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db, idSequence } from '../core/store.ts';
import { dropFile, keepFile } from '../core/uploads.ts';
import type { Banner } from '../data/site.ts';
import { byOrder, findAll, isSiteEditor, nextOrder, ofClub, requiredText, siteEditors } from '../domain/site.ts';

const missing = 'EBANNERNOTEXISTS';
const newId = idSequence(1000);
/**
 * Storing and dropping must use this same path, or the image of a deleted banner would stay
 * behind.
 */
const imagePath = ({ clubId, id }: Banner) => `/clubs/${clubId}/banners_images/${id}.`;
const bannersAt = (call: Call, position: string) => ofClub(db.banners, call).filter((one) => one.position === position);

function positionOf(value: string): Banner['position'] {
  if (value !== 'left' && value !== 'right' && value !== 'top') throw new Refusal(400, 'EINVALIDBODY');
  return value;
}

get('/clubs/:club/banners', anyone, (call) => {
  // Hidden banners are for editors, and even they can ask for the public view with `visible=true`.
  const withHidden = call.query['visible'] !== 'true' && isSiteEditor(call);
  return byOrder(ofClub(db.banners, call).filter(({ visible }) => visible || withHidden));
});

get('/clubs/:club/banners/:banner', siteEditors, (call) =>
  findOr404(ofClub(db.banners, call), call.params['banner'], missing),
);

// An order that is missing, 0 or not a number becomes 1.
post('/clubs/:club/banners', siteEditors, ({ club, body }) => {
  const banner = {
    name: requiredText(body.name),
    url: requiredText(body.url),
    position: positionOf(body.position),
    visible: !!body.visible,
    order: Number(body.order) || 1,
    id: newId(),
    clubId: club.id,
  };
  db.banners.push(banner);
  return banner;
});

/** A banner that gets a position without an order goes to the end of that position. */
put('/clubs/:club/banners/:banners', siteEditors, (call) => {
  const { name, url, position, order, visible } = call.body;
  const banners = findAll(db.banners, call, call.params['banners'], missing);
  for (const banner of banners) {
    // Texts are checked before the assignment, and the same body applies to all banners, so a bad
    // value fails at the first one with nothing changed. The next free order is asked for again
    // for each banner, after the one before has moved.
    Object.assign(banner, {
      ...(name !== undefined && { name: requiredText(name) }),
      ...(url !== undefined && { url: requiredText(url) }),
      ...(visible !== undefined && { visible: !!visible }),
      ...(position && { position: positionOf(position), order: order ?? nextOrder(bannersAt(call, position)) }),
    });
  }
  return banners[0];
});

del('/clubs/:club/banners/:banners', siteEditors, (call) => {
  const banners = findAll(db.banners, call, call.params['banners'], missing);
  db.banners = db.banners.filter((banner) => !banners.includes(banner));
  for (const banner of banners) dropFile(imagePath(banner));
  return {};
});

put('/clubs/:club/position/:position/bannersorder', siteEditors, (call) => {
  // `String` turns an array such as [3, 1] into '3,1'. Orders are then numbered from 1 as
  // `findAll` returns the banners.
  const banners = findAll(bannersAt(call, call.params['position']), call, String(call.body.banners), missing);
  banners.forEach((banner, index) => (banner.order = index + 1));
  return {};
});

post('/clubs/:club/banners_images', siteEditors, (call) => {
  keepFile(imagePath(findOr404(ofClub(db.banners, call), call.body.bannerId, missing)), call.body.data);
  return {};
});
