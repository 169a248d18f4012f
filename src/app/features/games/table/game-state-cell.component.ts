import { Component, input } from '@angular/core';
import type { GameRecord } from '@core/records';

/** The name of a game's state. That of a game in play is marked, as in the public lists. */
@Component({
  selector: 'app-game-state-cell',
  template: `<span [class.in-play]="rowData().game.status === 'playing'">{{ value() }}</span>`,
  // A phone's quiet line would cut off the edge of a mark that does not make the line higher.
  styles: '.in-play { display: inline-block; }',
})
export class GameStateCellComponent {
  readonly value = input.required<string>();
  readonly rowData = input.required<{ game: GameRecord }>();
}
