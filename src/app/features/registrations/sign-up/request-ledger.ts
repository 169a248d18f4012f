import type { Applicant, Id } from '@core/records';
import type { RunningSignUp } from './running-sign-up.service';
import { isOfSameUser } from './sign-up-record';
import type { CreatedRequests } from './sign-up-record';

/**
 * The requests that the platform has created for a person and some registrations. All tries fill the same ones, because
 * whoever fills those of two tries is signed up twice.
 */
export class RequestLedger {
  private readonly begun;
  /** What stood here last, should the record be gone. */
  private last?: CreatedRequests;

  /** `body` is what creates the requests. Those of other data are not the same. */
  constructor(
    private readonly running: RunningSignUp,
    private readonly person: Applicant,
    private readonly inscriptions: readonly Id[],
    private readonly body: string,
  ) {
    this.begun = running.record();
  }

  /** Returns the requests for a send, which may fill them from now on even if no response comes. */
  take(bought: readonly Id[]): CreatedRequests {
    const present = this.present();
    const { ids, fills = 0, prices = [] } = present ?? this.last!;
    const taken = { body: this.body, ids, fills: fills + 1, prices: [...prices, ...bought] };
    if (present) this.keep(taken);
    return taken;
  }

  /** Notes that a send has filled nothing, and returns whether another one may have. */
  release({ ids, fills = 1 }: CreatedRequests): boolean {
    const present = this.present();
    // Another try has arrived, the data have been corrected, or another user has come.
    if (!present) return fills > 1;
    // Only empty ones are replaced.
    if (present.ids !== ids) return false;
    const others = (present.fills ?? 1) - 1;
    this.keep({ ...present, fills: others, prices: others ? present.prices : [] });
    return others > 0;
  }

  /**
   * Puts new requests in the place of the former ones, if there are any. Returns those of another try if it was faster.
   * `create` learns since when the platform may hold requests whose ids have never arrived.
   */
  async replace(
    former: CreatedRequests | undefined,
    create: (body: string, lostSince?: number) => Promise<Id[]>,
  ): Promise<CreatedRequests | undefined> {
    const isUnchanged = () => this.present()?.ids === former?.ids;
    if (!isUnchanged()) return (this.last = this.present());
    const { creatingSince } = this.running.progressOf(this.person);
    this.running.updateProgress(this.person, { creatingSince: creatingSince ?? Date.now() });
    const created = { body: this.body, ids: await create(this.body, creatingSince) };
    if (!isUnchanged()) return (this.last = this.present());
    // Whoever uses the tab by now must not find this person's data.
    if (isOfSameUser(this.running.record(), this.begun)) {
      this.keep(created);
      this.running.updateProgress(this.person, { creatingSince: undefined });
    }
    return (this.last = created);
  }

  private present(): CreatedRequests | undefined {
    const requests = this.running.progressOf(this.person).requests?.[String(this.inscriptions)];
    return requests?.body === this.body ? requests : undefined;
  }

  private keep(created: CreatedRequests): void {
    const { requests } = this.running.progressOf(this.person);
    this.running.updateProgress(this.person, { requests: { ...requests, [String(this.inscriptions)]: created } });
  }
}
