import { Injectable } from '@angular/core';
import { live } from '../live';
import type { Id, InscriptionRequestRecord } from '../records';
import { onClubChange } from './club-scope.service';
import { EventStream } from './event-stream';
import { withItem, withoutItem } from './slots';

/** Events between the request screens and the bars that count them; features declare their own here. */
export interface RegistrationsRequestsEvents {
  /** Asks the bars to reload their menus and counts. */
  update: object;
}

/** A request, or the registration that a page was opened for, with the season it belongs to. */
export type HeldRequest = Partial<InscriptionRequestRecord> & { id: Id; seasonId?: Id } & Record<string, unknown>;

/** The registration requests shown on the open pages, and the data that a sign-up passes to its validation page. */
@Injectable({ providedIn: 'root' })
export class RegistrationsRequestsService extends EventStream<RegistrationsRequestsEvents> {
  private readonly state = live({
    registration: [] as (HeldRequest | null)[],
    actualPos: 0,
    id: null as Id | null,
    token: null as string | null,
    isAdult: null as boolean | null,
    alertMessage: '',
  });

  constructor() {
    super();
    onClubChange(() => Object.assign(this.state, { registration: [], actualPos: 0 }));
  }

  /** The catalogue key of a success that an editor leaves for the lists, which show it once and empty it. */
  get registrationAlertMessage(): string {
    return this.state.alertMessage;
  }

  set registrationAlertMessage(message: string) {
    this.state.alertMessage = message;
  }

  /** Emptying a slot makes the previous one current. */
  setData(request: HeldRequest | null = null, pos = this.state.actualPos): void {
    this.state.registration = withItem(this.state.registration, pos, request);
    if (!request) this.state.actualPos = Math.max(pos - 1, 0);
  }

  /** Removes a slot; the later ones move down. */
  removeSlot(pos: number): void {
    this.state.registration = withoutItem(this.state.registration, pos);
  }

  getData(pos = this.state.actualPos): HeldRequest | null {
    return this.state.registration[pos] ?? null;
  }

  setActualPos(pos: number): void {
    this.state.actualPos = pos;
  }

  getActualPos(): number {
    return this.state.actualPos;
  }

  setRegistrationData(id: Id | null, token: string | null): void {
    Object.assign(this.state, { id, token });
  }

  getId(): Id | null {
    return this.state.id;
  }

  getToken(): string | null {
    return this.state.token;
  }

  getRegistration(): { id: Id | null; token: string | null } {
    return { id: this.state.id, token: this.state.token };
  }

  setAdult(flag: boolean | null): void {
    this.state.isAdult = flag;
  }

  getAdult(): boolean | null {
    return this.state.isAdult;
  }
}
