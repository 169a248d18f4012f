/*
 * Tells a page which of its tabs to hide. pageOf turns the page's type and id into a filter for
 * its posts and a list of tabs missing for other reasons. The route runs that filter over the
 * club's active posts and adds the tabs for which they hold nothing.
 */
import { anyone, get } from '../core/api.ts';
import { db } from '../core/store.ts';
import type { World } from '../core/store.ts';
import { teamsWithoutRoster } from '../data/teams.ts';
import { findPerson } from '../domain/people.ts';

type Publication = World['publications'][number];

/** Returns the filter for a page's posts, and the other tabs that the page lacks. */
function pageOf(type: string, id: string): { about: (post: Publication) => boolean; without: string[] } {
  const labelled = (post: Publication) => post.labels.some((label) => label.kind === type && label.of === id);
  if (type === 'user') {
    const person = findPerson(id);
    // An unknown person has no team role either, so the team tabs are hidden for them too.
    const teamless = !person?.roles.some(({ teamRole }) => teamRole.length);
    return { about: ({ userId }) => userId === person?.id, without: teamless ? ['team', 'games'] : [] };
  }
  if (type === 'team') {
    const competes = db.groups.some(({ teamIds }) => teamIds.includes(id));
    const without = [
      ...(teamsWithoutRoster.includes(id) ? ['roster'] : []),
      ...(competes ? [] : ['games', 'standings']),
    ];
    return { about: labelled, without };
  }
  if (type === 'category') {
    // A category's page is identified by the slug in its URL.
    const ids = db.publicationCategories
      .filter((category) => category.id === id || Object.values(category.texts).some(({ lastSlug }) => lastSlug === id))
      .map((category) => category.id);
    return {
      about: ({ labels }) => labels.some((label) => label.kind === 'category' && ids.includes(label.of)),
      without: [],
    };
  }
  // Any other type is treated as a game, and an unknown id hides both the statistics and the map.
  const game = db.games.find((entry) => entry.id === id);
  return {
    about: labelled,
    without: [...(game?.statistics ? [] : ['statistics']), ...(game?.stadiumId ? [] : ['map'])],
  };
}

/** The tabs that a page hides because there is nothing to show in them. */
get('/clubs/:club/navtabs', anyone, ({ club, query }) => {
  const { about, without } = pageOf(query['type'] ?? '', query['id'] ?? '');
  const posts = db.publications.filter((post) => post.clubId === club.id && post.active && about(post));
  const still = posts.filter(({ video }) => !video);
  // One picture fills the photos tab, but an album needs a post with at least two. A video post
  // plus a post with a single image therefore hides just 'albumes'; with no posts, all four are
  // hidden.
  const empty = {
    publications: !posts.length,
    photos: !still.some(({ images }) => images.length),
    albumes: !still.some(({ images }) => images.length > 1),
    videos: still.length === posts.length,
  };
  return [...without, ...Object.entries(empty).flatMap(([tab, isEmpty]) => (isEmpty ? [tab] : []))];
});
