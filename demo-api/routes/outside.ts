import { readFileSync } from 'node:fs';
import { anyone, FileAnswer, get, post } from '../core/api.ts';
import { findOr404 } from '../core/records.ts';
import { db } from '../core/store.ts';
import { competitionOf, findGame, findGroup } from '../domain/games.ts';
import { clubBrief, findTeam } from '../domain/teams.ts';
import { ballOf, lookOf } from '../pictures/club.ts';
import { scene } from '../pictures/scene.ts';
import { css, ink, svg } from '../pictures/svg.ts';
import type { Colour } from '../pictures/svg.ts';

// External pages that the application embeds or links to.

const escape = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** `body` is HTML, `title` plain text. */
const page = (title: string, colour: Colour, body: string) =>
  new FileAnswer(
    'text/html',
    `<!doctype html><html lang="es"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${escape(title)}</title>
<style>
  body { font: 17px/1.6 system-ui, sans-serif; margin: 0; color: ${css(ink)} }
  header { background: ${css(colour)}; color: #fff; padding: 3rem 1rem; text-align: center }
  main { margin: 2rem auto; max-width: 40rem; padding: 0 1rem }
  table { border-collapse: collapse; width: 100% }
  th, td { border-bottom: 1px solid #ccd; padding: .6rem; text-align: right }
  th:first-child { text-align: left }
</style>
<header><h1>${escape(title)}</h1></header><main>${body}</main></html>`,
  );

/** The statistics of a finished game: its score, quarter by quarter. */
get('/assets/statistics/:game', anyone, ({ params }) => {
  const game = findGame(params['game']);
  const [local, visitor] = [game.localTeamId, game.visitorTeamId].map((id) => clubBrief(findTeam(id).clubId)!.name);
  const row = (name: string, score: number) => {
    const reached = [0, 0.24, 0.51, 0.74, 1].map((part) => Math.round(score * part));
    const quarters = reached.slice(1).map((points, quarter) => `<td>${points - reached[quarter]}</td>`);
    return `<tr><th>${escape(name)}</th>${quarters.join('')}<td><b>${score}</b></td></tr>`;
  };
  return page(
    `${local} - ${visitor}`,
    ink,
    `<p>${escape(competitionOf(findGroup(game.groupId)).name)}</p>` +
      '<table><tr><th></th><th>1</th><th>2</th><th>3</th><th>4</th><th>Total</th></tr>' +
      `${row(local, game.localScore ?? 0)}${row(visitor, game.visitorScore ?? 0)}</table>`,
  );
});

/** A page as the club's content site shows it, without the page builder's markup. */
get('/assets/content/:page', anyone, ({ params }) => {
  const found = findOr404(
    db.contentPages,
    ({ id, status }) => String(id) === params['page'] && status === 'publish',
    'EPAGENOTEXISTS',
  );
  const club = db.clubs.find(({ id }) => id === found.clubId)!;
  const text = found.content.replace(/\[[^\]]*\]|<[^>]*>/g, ' ');
  const stages = ['Escuela', 'Formación', 'Competición', 'Sénior'].map(
    (stage) => `<details><summary>${stage}</summary><p style="min-height: 300px">${escape(text)}</p></details>`,
  );
  const resizer = '<script src="/assets/frame-resizer.js"></script>';
  return page(found.title, lookOf(club).main, `<p>${escape(text)}</p>${stages.join('')}${resizer}`);
});

/** The framed page's half of the frame resizer, which the content site includes in its pages. */
get('/assets/frame-resizer.js', anyone, () => {
  const script = new URL(import.meta.resolve('iframe-resizer/js/iframeResizer.contentWindow.min.js'));
  return new FileAnswer('text/javascript', readFileSync(script));
});

/** Stands in for the content site's own editor, which has its own sign-in. */
get('/assets/content-editor/:page', anyone, () =>
  page('Editor avanzado', ink, '<p>Aquí se abre el editor del sitio de contenidos del club.</p>'),
);

/** Simulates the players of all video providers with a still image that "plays" when clicked. */
get('/assets/player{/*address}', anyone, ({ request }) => {
  const picture = svg(scene('celebration', request.originalUrl, ballOf('18'), lookOf(db.clubs[0])));
  return new FileAnswer(
    'text/html',
    `<!doctype html><html lang="es"><meta charset="utf-8"><title>Vídeo</title>
<style>
  html, body, label, svg { display: block; height: 100%; margin: 0; width: 100% }
  body { background: #000; overflow: hidden; position: relative }
  input { opacity: 0; position: absolute }
  label { cursor: pointer }
  label::before { background: #000a; border-radius: 50%; color: #fff; content: '▶'; font: 36px/84px system-ui; height: 84px;
    left: calc(50% - 42px); position: absolute; text-align: center; top: calc(50% - 42px); width: 84px }
  label::after { background: #f33; bottom: 0; content: ''; height: 5px; left: 0; position: absolute; width: 0 }
  :checked + label::before { display: none }
  :checked + label::after { transition: width 60s linear; width: 100% }
  :checked + label svg { animation: play 1s ease-in-out infinite alternate }
  @keyframes play { to { scale: 1.04 } }
</style>
<input id="play" type="checkbox"><label for="play" aria-label="Reproducir">${picture}</label></html>`,
  );
});

/** Simulates the social network to which a device posts the club's news. Nothing is stored. */
post('/1.1//statuses/update.json', anyone, () => ({}));
