/*
 * Checks how tags are read from a saved publication and edited, and how categories become choices.
 * The first test follows one set of tags through removal and repeated adding; the second part
 * feeds the same two categories in three shapes and expects one result.
 */
import type { PublicationCard, PublicationCategoryRecord } from '../publication';
import { categoryChoices, PublicationTags, tagsOf } from './publication-tags';
import type { Tag } from './publication-tags';

const card = {
  teams: [{ teamId: '11', idLabel: '901', editableName: 'Sénior' }],
  // An entry's own id is not the category id and must not be sent as one.
  categories: [{ id: '902', categoryId: '104', idLabel: '902', name: 'Club' }],
  games: [{ gameId: '5', idLabel: '903', localTeamName: 'Faro', visitorTeamName: 'Puerto' }],
} as unknown as PublicationCard;
const junior: Tag = { kind: 'team', id: '13', name: 'Júnior' };

it('a tag that was removed and chosen again has not changed', () => {
  const tags = new PublicationTags();
  const ids = () => [tags.idsOf('team'), tags.idsOf('category'), tags.idsOf('game')];
  tags.start([...tagsOf(card), junior]);
  expect(ids()).toEqual([['11', '13'], ['104'], ['5']]);
  // remove() compares objects, so the tag has to come from the collection itself; an equal copy
  // would remove nothing.
  tags.remove(tags.all().find(({ name }) => name === 'Sénior')!);
  expect(ids()).toEqual([['13'], ['104'], ['5']]);
  // The second round finds id 11 already present and adds nothing. Sénior now follows Júnior in
  // all(), while idsOf() sorts and returns 11 and 13 as before.
  for (const _ of [1, 2]) tags.add({ kind: 'team', id: '11', name: 'Sénior' });
  expect(tags.all().map(({ name }) => name)).toEqual(['Júnior', 'Sénior', 'Club', 'Faro vs Puerto']);
  expect(ids()).toEqual([['11', '13'], ['104'], ['5']]);
});

describe('categoryChoices', () => {
  const club = { id: '1', name: 'Club', categoryParent: null };
  const academy = { id: '2', name: 'Cantera' };

  // In the last shape Cantera arrives first as a child and then as an entry; the second is skipped
  // because its id is known.
  it.each([
    ['nested', [{ ...club, publicationCategory: [academy] }]],
    ['flat', [club, { ...academy, categoryParent: '1' }]],
    [
      'both',
      [
        { ...club, publicationCategory: [academy] },
        { ...academy, categoryParent: '1' },
      ],
    ],
  ])('marks a sub-category once in an answer that is %s', (_shape, categories) => {
    // Extra properties such as kind are ignored, but the array length must match, so a duplicate
    // would fail.
    expect(categoryChoices(categories as unknown as PublicationCategoryRecord[])).toMatchObject([
      { name: 'Club', isSubCategory: false },
      { name: 'Cantera', isSubCategory: true },
    ]);
  });
});
