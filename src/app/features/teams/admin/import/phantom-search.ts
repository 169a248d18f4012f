import { signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, PhantomTeamRecord } from '@core/records';

const pageSize = 20;

/** Searches the teams of external competition data, page by page. */
export class PhantomSearch {
  readonly teams = signal<PhantomTeamRecord[]>([]);
  readonly isLoading = signal(false);
  readonly error = signal<unknown>(null);

  private criteria: { sportId?: Id; name?: string } = {};
  private hasMore = false;

  constructor(private readonly apiTeamsService: Pick<ApiTeamsService, 'getPhantomTeams'>) {}

  /** Starts a new search. Returns whether its first page arrived while it was still the latest one. */
  start(sportId: Id, name: string): Promise<boolean> {
    this.criteria = { sportId, name: name || undefined };
    this.teams.set([]);
    return this.reload();
  }

  async loadMore(): Promise<void> {
    if (this.hasMore && !this.isLoading() && !this.error()) await this.reload();
  }

  /** Requests the page that follows the teams already held. */
  async reload(): Promise<boolean> {
    const { criteria } = this;
    const { sportId, name } = criteria;
    this.isLoading.set(true);
    this.error.set(null);
    try {
      const request = this.apiTeamsService.getPhantomTeams({ sportId, page: this.teams().length / pageSize, name });
      const page = await firstValueFrom(request);
      if (criteria !== this.criteria) return false;
      this.hasMore = page.length === pageSize;
      this.teams.update((teams) => [...teams, ...page]);
      return true;
    } catch (error) {
      if (criteria === this.criteria) this.error.set(error);
      return false;
    } finally {
      if (criteria === this.criteria) this.isLoading.set(false);
    }
  }
}
