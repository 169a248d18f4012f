import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import type { Day, GameRecord, GameStatus, Id } from '@core/records';
import { setEnabled } from '@shared/forms/controls';
import { hasScores } from '../shared/game-status';
import { dateEntryOf } from './game-body';
import type { AbsentSide, GameEntry } from './game-body';

export type GameForm = ReturnType<typeof createGameForm>;

/** Blanks around a typed number or time are ignored. */
const upTo999 = Validators.pattern(/^\s*[0-9]{1,3}\s*$/);
const text = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
/** A locked field is neither validated nor sent. */
const locked = <T = Id>() => new FormControl<T | null>({ value: null, disabled: true }, Validators.required);

export function createGameForm() {
  const form = new FormGroup({
    organizationId: locked(),
    competitionId: locked(),
    phaseId: locked(),
    groupId: locked(),
    localScore: text(upTo999, Validators.required),
    status: new FormControl<GameStatus | null>(null, Validators.required),
    visitorScore: text(upTo999, Validators.required),
    notShowed: locked<AbsentSide>(),
    localTeamId: locked(),
    visitorTeamId: locked(),
    date: new FormControl<Day | null>(null, Validators.required),
    time: text(Validators.pattern(/^\s*([01]?[0-9]|2[0-3]):[0-5][0-9]\s*$/)),
    round: text(upTo999),
    stadiumId: new FormControl<Id | null>(null),
    statistics: text(),
  });
  applyStatus(form, null);
  form.controls.status.valueChanges.subscribe((status) => applyStatus(form, status));
  return form;
}

/** Returns a stored game as the editor would hold it. */
export function storedEntry(game: GameRecord): GameEntry {
  const { localNotShowed, visitorNotShowed } = game;
  return {
    result: {
      status: game.status,
      localScore: String(game.localScore ?? ''),
      visitorScore: String(game.visitorScore ?? ''),
      notShowed: localNotShowed && visitorNotShowed ? 'both' : visitorNotShowed ? 'visitor' : 'local',
    },
    localTeamId: game.localTeamId,
    visitorTeamId: game.visitorTeamId,
    ...dateEntryOf(game.date),
    round: String(game.round ?? ''),
    stadiumId: game.stadiumId,
    statistics: game.statistics ?? '',
  };
}

/** Fills the form for an edit. The absent side stays empty, so it has to be confirmed at every edit. */
export function fillGameForm(form: GameForm, { result, ...entry }: Partial<GameEntry>): void {
  form.patchValue(entry);
  if (!result) return;
  form.patchValue({ localScore: result.localScore, visitorScore: result.visitorScore });
  form.controls.status.setValue(result.status);
}

/** Once the form is valid, it has a status and a date. A result leaves out the fields that its status locks. */
export function typedEntry(form: GameForm): GameEntry {
  const { status, localScore, visitorScore, notShowed } = form.value;
  const { localTeamId, visitorTeamId, date, time, round, stadiumId, statistics } = form.getRawValue();
  return {
    result: { status: status!, localScore, visitorScore, notShowed },
    ...{ localTeamId, visitorTeamId, date: date!, time, round, stadiumId, statistics },
  };
}

function applyStatus({ controls }: GameForm, status: GameStatus | null): void {
  setEnabled(controls.notShowed, status === 'teamNotShowed');
  for (const score of [controls.localScore, controls.visitorScore]) setEnabled(score, hasScores(status));
}
