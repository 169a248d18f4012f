import { inject, Injectable, Injector, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { provideOptionalLookups } from '@communications/rest';
import type { Id } from '@core/records';
import { changesTrainings } from '@core/rights';
import { AuthService } from '@core/services/auth.service';
import { DateService } from '@core/services/date.service';
import { boundText } from '../table-bound';
import { instantOf } from '../entries';
import type { CalendarWindow, Training } from '../entries';

/** A club that shows hundreds of teams at once would ask for each of them, so then no training is marked. */
const mostRequests = 40;

/** Returns those that are still to come first, so that nobody drives to a closed hall, and the next ones first of all. */
function byNeed(trainings: readonly Training[]): Training[] {
  const now = new Date();
  const isOver = ({ end }: Training) => Number(instantOf(end) < now);
  return trainings.toSorted((a, b) => isOver(a) - isOver(b) || +instantOf(a.start) - +instantOf(b.start));
}

/** Finds out which of the shown trainings are cancelled. The feed of the calendars does not tell. */
@Injectable()
export class CancelledTrainings {
  /** Whoever may not read a training's sheet just sees no mark. */
  private readonly apiAttendance = Injector.create({
    parent: inject(Injector),
    providers: [provideOptionalLookups(ApiAttendanceService)],
  }).get(ApiAttendanceService);
  private readonly authService = inject(AuthService);
  private readonly dateService = inject(DateService);
  private readonly ids = signal<ReadonlySet<string>>(new Set());

  has(eventId: string): boolean {
    return this.ids().has(eventId);
  }

  async find(trainings: readonly Training[], window: CalendarWindow): Promise<void> {
    // The platform refuses visitors everything about attendance.
    if (!this.authService.getMe()) return;
    const teamIds = [...new Set(trainings.map(({ extendedProps }) => extendedProps.teamId))];
    const led = teamIds.filter((teamId) => changesTrainings(this.authService, teamId));
    // Whoever asks tries again once fewer teams are ticked.
    if (led.length > mostRequests) throw new Error('Too many teams to ask for');
    const others = byNeed(trainings.filter(({ extendedProps }) => !led.includes(extendedProps.teamId)));
    const requests = [
      ...led.map((teamId) => this.inTable(teamId, window)),
      ...others.slice(0, mostRequests - led.length).map((training) => this.alone(training)),
    ];
    const found = await Promise.all(requests.map((request) => request.catch(() => [])));
    if (found.flat().length) this.ids.update((ids) => new Set([...ids, ...found.flat()]));
  }

  private async alone({ id, extendedProps }: Training): Promise<string[]> {
    const sheet = await this.apiAttendance.getActualAttendance(id, extendedProps.teamId);
    return sheet?.active === false ? [id] : [];
  }

  /** Those who lead a team get all its sheets with one request. */
  private async inTable(teamId: Id, { start, end }: CalendarWindow): Promise<string[]> {
    const [from, to] = [start, end].map((bound) => boundText(this.dateService.getLocalDate(bound)));
    const table = await firstValueFrom(this.apiAttendance.getTableAttendance(from, to, teamId), { defaultValue: null });
    return (table?.events ?? []).flatMap(({ id, training }) => (training?.active === false ? [id] : []));
  }
}
