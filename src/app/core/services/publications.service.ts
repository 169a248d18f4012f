/*
 * Keeps two feeds, an id and three records in one state object, whose fields the setters replace
 * one at a time. A club change puts all of them back to their empty values. The id and the record
 * of the viewed publication are independent: setting one leaves the other as it was.
 */
import { Injectable } from '@angular/core';
import { live } from '../live';
import type { Id, PublicationCategoryRecord, PublicationRecord } from '../records';
import { onClubChange } from './club-scope.service';

/** A feed as the user left it, with the filter that it was loaded for. */
export interface Feed {
  publications: PublicationRecord[];
  type: string;
  id: Id;
}

const emptyFeed = (): Feed => ({ publications: [], type: '', id: '-1' });
/**
 * A function, not a constant, so that each reset gets new feed objects with new arrays. With a
 * shared constant, items pushed into an empty feed would still be there after the next reset.
 */
const nothing = () => ({
  publicationsContainer: emptyFeed(),
  publicationsContainerCategory: emptyFeed(),
  publicationId: '-1' as Id,
  publication: null as PublicationRecord | null,
  category: null as PublicationCategoryRecord | null,
  editedPublication: null as PublicationRecord | null,
});

/** The feeds that are open and the publication being viewed or edited. */
@Injectable({ providedIn: 'root' })
export class PublicationsService {
  private readonly state = live(nothing());

  constructor() {
    // Overwrites the fields of the existing state object instead of replacing it. A field added to
    // nothing() is reset here without further change.
    onClubChange(() => Object.assign(this.state, nothing()));
  }

  setPublications(feed: Feed): void {
    this.state.publicationsContainer = feed;
  }

  getPublications(): Feed {
    return this.state.publicationsContainer;
  }

  setPublicationsCategory(feed: Feed): void {
    this.state.publicationsContainerCategory = feed;
  }

  getPublicationsCategory(): Feed {
    return this.state.publicationsContainerCategory;
  }

  setPublicationId(id: Id): void {
    this.state.publicationId = id;
  }

  getPublicationId(): Id {
    return this.state.publicationId;
  }

  /** Sets the publication being viewed. */
  setPublication(publication: PublicationRecord | null): void {
    this.state.publication = publication;
  }

  getPublication(): PublicationRecord | null {
    return this.state.publication;
  }

  setCategory(category: PublicationCategoryRecord | null): void {
    this.state.category = category;
  }

  getCategory(): PublicationCategoryRecord | null {
    return this.state.category;
  }

  setPublicationEdited(publication: PublicationRecord | null): void {
    this.state.editedPublication = publication;
  }
}
