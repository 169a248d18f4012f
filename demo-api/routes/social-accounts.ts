/*
 * Links a club to Twitter, Facebook and Instagram, and plays the networks' consent pages as well.
 * For Twitter, an editor fetches a request token, reads a code on the consent page and posts both
 * back. For the other two, reading the link state begins a link, the consent page issues a code,
 * and the browser brings it to the return route. Tokens, codes and begun links wait in `perWorld`
 * stores, and a finished link is written to the club's `clubConfig`.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { anyone, del, FileAnswer, get, post, Refusal, roles } from '../core/api.ts';
import type { Call } from '../core/api.ts';
import { slugOf } from '../core/records.ts';
import { db, perWorld } from '../core/store.ts';
import type { DemoClub } from '../core/store.ts';
import { apiAddress } from '../settings.ts';

type Network = 'facebook' | 'instagram';

const editors = roles('ADM', 'EDI');
const returnPaths = { facebook: '/clubs/facebook/pages/auth', instagram: '/clubs/instagram/auth' };
/**
 * Thirty minutes in milliseconds, 1,800,000.
 */
const linkLifetime = 30 * 60_000;

/**
 * Ties each request token to the club that asked for it and to the code shown on the consent page.
 */
const requestTokens = perWorld(() => new Map<string, { clubId: string; code: string }>());
/** The codes that the stand-in consent pages have handed out. */
const consentCodes = perWorld(() => new Set<string>());
/**
 * Anyone can write a `state`, and the returning browser carries no session. So a link is accepted only once, and only
 * shortly after one of that club's staff has read its link state. The map holds that moment by network and club.
 */
const begunLinks = perWorld(() => new Map<string, number>());

const publicName = ({ record }: DemoClub) => record.editableName ?? record.name;
const handleOf = (club: DemoClub) => slugOf(publicName(club)).replaceAll('-', '');

// The platform's side

get('/clubs/:club/twitter/link', editors, ({ club }) => {
  const token = randomUUID();
  // The upper bound is exclusive, so the code always has seven digits, from 1000000 to 9999999.
  requestTokens().set(token, { clubId: club.id, code: String(randomInt(1_000_000, 10_000_000)) });
  const isLinked = !!club.record.clubConfig.twitterToken;
  return { oauth_token: token, ...(isLinked && { twitter: { userProfile: `@${handleOf(club)}` } }) };
});

post('/clubs/:club/twitter/auth', editors, ({ club, body }) => {
  const request = requestTokens().get(body.oauthToken);
  // The token is removed before it is checked, so a wrong code uses it up and the editor has to
  // start again.
  requestTokens().delete(body.oauthToken);
  // An unknown token leaves `request` undefined, which differs from any club id and is refused
  // here.
  if (request?.clubId !== club.id || request.code !== body.token) throw new Refusal(400, 'EINVALIDTOKEN');
  club.record.clubConfig.twitterToken = body.oauthToken;
  return { userProfile: `@${handleOf(club)}` };
});

/** `valid` tells the publication editor whether the page can be posted to. */
get('/clubs/:club/facebook', editors, ({ club }) => {
  // This read has a side effect that the return route depends on: it begins a link, or restarts
  // the period of one already begun.
  begunLinks().set(`facebook ${club.id}`, Date.now());
  const isVinculated = !!club.record.clubConfig.facebookPageId;
  return { isVinculated, valid: isVinculated, ...(isVinculated && { page: publicName(club) }) };
});

get('/clubs/:club/instagram', editors, ({ club }) => {
  begunLinks().set(`instagram ${club.id}`, Date.now());
  const isVinculated = !!club.record.clubConfig.instagramId;
  return { isVinculated, ...(isVinculated && { instagramUser: { username: handleOf(club) } }) };
});

const linkKeys = { twitter: 'twitterToken', facebook: 'facebookPageId', instagram: 'instagramId' } as const;

// Unlinking clears the network's key in `clubConfig`, the same field that the link state is read
// from.
for (const [network, key] of Object.entries(linkKeys)) {
  del(`/clubs/:club/${network}/auth`, editors, ({ club }) => {
    club.record.clubConfig[key] = null;
    return {};
  });
}

for (const network of ['facebook', 'instagram'] as const) {
  // `page` is declared further down as a constant. That works because this handler runs on a
  // request, after the module has loaded.
  get(returnPaths[network], anyone, ({ query }) => {
    // The whole text must match: `{"clubId":1}` gives "1", while anything else gives undefined and
    // finds no club.
    const clubId = /^\{"clubId":(\d+)\}$/.exec(query['state'] ?? '')?.[1];
    const club = db.clubs.find(({ id }) => id === clubId);
    // A link that was never begun counts as begun at time 0, which is far more than thirty minutes
    // ago.
    const begunAt = begunLinks().get(`${network} ${clubId}`) ?? 0;
    // `delete` tells whether the code was known and removes it in the same step, so a code is used
    // up even when the link is then refused.
    const hasConsent = consentCodes().delete(query['code'] ?? '');
    if (!club || !hasConsent || Date.now() - begunAt > linkLifetime) throw new Refusal(403, 'ELINKNOTBEGUN');
    // Removing the entry makes the next return fail until staff read the link state again.
    begunLinks().delete(`${network} ${clubId}`);
    // The account id is made from the club's, so club 1 gets "1000001".
    club.record.clubConfig[linkKeys[network]] = `${club.id}000001`;
    return page('Cuenta vinculada', '<p>Ya puedes cerrar esta ventana.</p><script>window.close()</script>');
  });
}

// Stand-ins for the networks' consent pages

const page = (title: string, body: string) =>
  new FileAnswer(
    'text/html',
    `<!doctype html><html lang="es"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><body style="font: 17px/1.6 system-ui; margin: 3rem 1rem; text-align: center">
<h1>${title}</h1>${body}</body></html>`,
  );

function consentPage(network: Network, { query }: Call): FileAnswer {
  const returnAddress = apiAddress(returnPaths[network]);
  // The address must equal the platform's own return address for this network, otherwise no code
  // is issued.
  if (query['redirect_uri'] !== returnAddress) throw new Refusal(400, 'EINVALIDREDIRECT');
  const code = randomUUID();
  consentCodes().add(code);
  // The encoding turns the quotes of the state into %22, so they cannot end the `href` attribute
  // that holds this address.
  const address = `${returnAddress}?${new URLSearchParams({ code, state: query['state'] ?? '' })}`;
  return page(
    'Red social de demostración',
    `<p>¿Permites que la plataforma use la cuenta del club?</p>
<p><a href="${address}">Autorizar</a></p><button onclick="window.close()">Cancelar</button>`,
  );
}

get('/v5.0/dialog/oauth', anyone, (call) => consentPage('facebook', call));

/** Twitter and Instagram use the same path on their own hosts. */
get('/oauth/authorize', anyone, (call) => {
  // Only the Twitter flow sends `oauth_token`, so its absence selects the Instagram page.
  const token = call.query['oauth_token'];
  if (token === undefined) return consentPage('instagram', call);
  const request = requestTokens().get(token);
  if (!request) throw new Refusal(400, 'EINVALIDTOKEN');
  // Showing the code does not use up the token; posting it to the platform does.
  return page('Red social de demostración', `<p>Escribe este código en la plataforma:</p><code>${request.code}</code>`);
});
