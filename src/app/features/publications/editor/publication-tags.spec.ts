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

describe('the tags of a publication', () => {
  let tags: PublicationTags;
  const links = () => tags.toUnlink.map(({ idLabel }) => idLabel);
  const named = (name: string) => tags.all().find((tag) => tag.name === name)!;

  beforeEach(() => {
    tags = new PublicationTags();
    tags.start(tagsOf(card));
  });

  it('are sent when new, the categories always', () => {
    tags.add(junior);
    tags.add(junior);
    expect(tags.all().map(({ name }) => name)).toEqual(['Sénior', 'Júnior', 'Club', 'Faro vs Puerto']);
    expect([tags.idsToSend('team'), tags.idsToSend('category'), tags.idsToSend('game')]).toEqual([['13'], ['104'], []]);
  });

  it('lose their link only when they came with the publication and have not been chosen again', () => {
    tags.add(junior);
    for (const name of ['Júnior', 'Sénior', 'Faro vs Puerto']) tags.remove(named(name));
    expect(links()).toEqual(['901', '903']);

    tags.add({ kind: 'team', id: '11', name: 'Sénior' });
    expect(links()).toEqual(['903']);
    expect(tags.idsToSend('team')).toEqual([]);
  });
});

describe('categoryChoices', () => {
  const club = { id: '1', name: 'Club', categoryParent: null };
  const academy = { id: '2', name: 'Cantera' };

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
    expect(categoryChoices(categories as unknown as PublicationCategoryRecord[])).toMatchObject([
      { name: 'Club', isSubCategory: false },
      { name: 'Cantera', isSubCategory: true },
    ]);
  });
});
