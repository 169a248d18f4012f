import { computed, signal } from '@angular/core';
import type { GameRecord, Id, PublicationCard, PublicationCategoryRecord } from '@core/records';

export type TagKind = 'team' | 'category' | 'game';

/** A team, category or game that a publication is tagged with. */
export interface Tag {
  kind: TagKind;
  /** The id of the team, category or game. */
  id: Id;
  name: string;
  /** The id of the link between the tag and a saved publication. */
  idLabel?: Id;
}

/** A tag as the chooser lists it. */
export interface Choice extends Tag {
  isSubCategory?: boolean;
  /** Shown below the name. */
  details?: string[];
  /** The section of a team, if the club has several. */
  heading?: string;
}

/** The platform may nest a sub-category in its parent, list it with `categoryParent`, or both. */
export function categoryChoices(categories: readonly PublicationCategoryRecord[]): Choice[] {
  const choices = new Map<Id, Choice>();
  const offer = ({ id, name }: PublicationCategoryRecord, isSubCategory: boolean) => {
    if (!choices.has(id)) choices.set(id, { kind: 'category', id, name, isSubCategory });
  };
  for (const category of categories) {
    offer(category, !!category.categoryParent);
    for (const child of category.publicationCategory ?? []) offer(child, true);
  }
  return [...choices.values()];
}

/** The keys are in display order. */
export const tagIcons: Record<TagKind, string> = {
  team: 'fas fa-people-group',
  category: 'fas fa-tag',
  game: 'fas fa-calendar-days',
};
const kinds = Object.keys(tagIcons) as TagKind[];

/** The tags of the publication being edited. */
export class PublicationTags {
  private readonly chosen = signal<readonly Tag[]>([]);

  /** The selected tags in display order. */
  readonly all = computed(() => kinds.flatMap((kind) => this.chosen().filter((tag) => tag.kind === kind)));

  start(tags: readonly Tag[]): void {
    this.chosen.set(tags);
  }

  add(choice: Tag): void {
    if (!this.idsOf(choice.kind).includes(choice.id)) this.chosen.update((tags) => [...tags, choice]);
  }

  remove(tag: Tag): void {
    this.chosen.update((tags) => tags.filter((entry) => entry !== tag));
  }

  /** In an order of their own, so that a tag which was removed and added again has not changed. */
  idsOf(kind: TagKind): Id[] {
    return this.chosen()
      .filter((tag) => tag.kind === kind)
      .map(({ id }) => id)
      .sort();
  }
}

const gameName = (local: string, visitor: string) => `${local} vs ${visitor}`;

/** Returns the tags of a saved publication. */
export const tagsOf = ({ teams, categories, games }: PublicationCard): Tag[] => [
  ...teams.map(({ teamId, idLabel, editableName, name, febName }): Tag => ({
    kind: 'team',
    id: teamId,
    idLabel,
    name: editableName || name || febName || '',
  })),
  // A category entry's own id is the id of the link.
  ...categories.map(({ categoryId, id, idLabel, name }): Tag => ({
    kind: 'category',
    id: categoryId ?? id,
    idLabel,
    name: name ?? '',
  })),
  ...games.map(({ gameId, idLabel, localTeamName, visitorTeamName }): Tag => ({
    kind: 'game',
    id: gameId,
    idLabel,
    name: gameName(localTeamName, visitorTeamName),
  })),
];

export const tagOfGame = ({ id, localTeam, visitorTeam }: GameRecord): Tag => ({
  kind: 'game',
  id,
  name: gameName(localTeam.name, visitorTeam.name),
});
