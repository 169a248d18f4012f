/*
 * Builds the picture paths that the store's records imply, from teams and people to club images,
 * and requests each of them from the running demo API. A path passes if it answers with SVG that
 * shows no trace of a missing value. People are limited to the first 60.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { origin } from '../core/harness.ts';
import { db } from '../core/store.ts';
import { apiUrl } from '../settings.ts';

test('every picture that a record names is drawn', async () => {
  // Records without an image contribute an empty array, which `flatMap` drops, so optional images
  // are requested only where they are set.
  const paths = [
    ...db.teams.flatMap(({ shieldUrl }) => shieldUrl?.replace(apiUrl.origin, '') ?? []),
    ...db.teams.flatMap(({ id, clubId, imageId }) =>
      imageId ? `/clubs/${clubId}/teams/${id}/picture/${imageId}.thumbnail.jpg` : [],
    ),
    ...db.people
      .slice(0, 60)
      .flatMap(({ id, playerIn, clubs }) => [
        `/users/${id}/logo/medium.jpg`,
        ...Object.values(playerIn).map(
          ({ teamId, imageId }) =>
            `/clubs/${clubs[0].clubId}/teams/${teamId}/players/${id}/picture/${imageId}.medium.jpg`,
        ),
      ]),
    ...db.publicationImages.map(({ id }) => `/publication_images/${id}.large.jpg`),
    ...db.banners.map(({ id, clubId }) => `/clubs/${clubId}/banners_images/${id}.medium.jpg`),
    ...db.sponsors.map(({ id, clubId }) => `/clubs/${clubId}/sponsor/image/${id}`),
    ...db.organizations
      .filter(({ lacksLogo }) => !lacksLogo)
      .map(({ id }) => `/organizations/${id}/logo/thumbnail.jpg`),
    ...db.inscriptions.flatMap(({ clubId, inscriptionImage }) =>
      inscriptionImage ? `/clubs/${clubId}/inscriptions/image/${inscriptionImage}?format=medium` : [],
    ),
    ...db.clubs.flatMap(({ id, record }) =>
      Object.keys(record.clubImages).map(
        (name) =>
          `/clubs/${id}/images/${name}.${/navbar|Transparent|splash|^team$|favicon/.test(name) ? 'png' : 'jpg'}`,
      ),
    ),
  ];
  // The set requests a path once even if several records share it.
  for (const path of new Set(paths)) {
    const response = await fetch(origin + path);
    const drawing = await response.text();
    assert.equal(response.headers.get('content-type'), 'image/svg+xml; charset=utf-8', path);
    // A missing value put into a template string ends up as one of these words, which would still
    // be served with the right content type.
    assert.doesNotMatch(drawing, /NaN|undefined|null/, path);
  }
});
