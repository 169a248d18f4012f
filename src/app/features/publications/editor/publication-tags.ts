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

/** The tags of the publication being edited, and those removed from it. */
export class PublicationTags {
  private readonly chosen = signal<readonly Tag[]>([]);
  private removed: Tag[] = [];

  /** The selected tags in display order. */
  readonly all = computed(() => kinds.flatMap((kind) => this.chosen().filter((tag) => tag.kind === kind)));

  start(tags: readonly Tag[]): void {
    this.chosen.set(tags);
  }

  /** Re-adding a removed tag restores the original, so that its link is kept. */
  add(choice: Tag): void {
    const tag = this.removed.find(({ kind, id }) => kind === choice.kind && id === choice.id) ?? choice;
    this.forget(tag);
    if (!this.chosen().includes(tag)) this.chosen.update((tags) => [...tags, tag]);
  }

  remove(tag: Tag): void {
    this.chosen.update((tags) => tags.filter((entry) => entry !== tag));
    if (tag.idLabel) this.removed.push(tag);
  }

  /** The API expects only the newly added teams and games, but every category. */
  idsToSend(kind: TagKind): Id[] {
    return this.chosen()
      .filter((tag) => tag.kind === kind && (kind === 'category' || !tag.idLabel))
      .map(({ id }) => id);
  }

  /** Removed tags whose links have yet to be deleted. */
  get toUnlink(): readonly Tag[] {
    return this.removed;
  }

  forget(tag: Tag): void {
    this.removed = this.removed.filter((entry) => entry !== tag);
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
