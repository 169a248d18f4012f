/*
 * Looks up the stadium of the held game and places it on a map. The game's `stadiumId` drives
 * `venue`, whose loader joins the stadium record with a geocoder answer into one name, address and
 * position. The template follows that resource: text and map once a position is known, a notice
 * when the venue or its position is missing, and the load state while there is no value.
 */
import { Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin, map, of } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiGameFieldService } from '@communications/api-game-field.service';
import type { Id } from '@core/records';
import { servedResource } from '@core/served';
import { GameService } from '@core/services/game.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { MapComponent } from '../maps/map.component';
import { MapService } from '../maps/map.service';
import { injectGame } from './inject-game';

/** Shows where the game is played, with a link to the directions. */
@Component({
  selector: 'app-game-field-map',
  imports: [AlertsComponent, LoadStateComponent, MapComponent, TranslatePipe],
  template: `
    @if (venue.hasValue()) {
      @let found = venue.value();
      @if (found) {
        <div class="venue">
          <div>
            <h2>{{ found.name }}</h2>
            <p>{{ found.address }}</p>
          </div>
          @if (found.position; as position) {
            <button
              type="button"
              [class.wide-only]="!position.lat || !position.lng"
              (click)="globalVars.openHyperLink(mapService.directionsTo(position))"
            >
              <i class="fas fa-route" aria-hidden="true"></i>
              {{ 'module.games.route' | translate }}
            </button>
          }
        </div>
      }
      @if (found && found.position) {
        <app-map [position]="found.position" [zoom]="15" [label]="found.name" />
      } @else {
        <app-alerts type="info" mensaje="module.games.unknown_venue" />
      }
    } @else {
      <app-load-state [of]="venue" />
    }
  `,
  styleUrl: './game-field-map.component.scss',
})
export default class GameFieldMapComponent {
  private readonly apiGameFieldService = inject(ApiGameFieldService);
  private readonly game = injectGame();
  protected readonly globalVars = inject(GlobalVars);
  protected readonly mapService = inject(MapService);

  /**
   * A game without a stadium becomes null, not undefined, so that it counts as a value to load and
   * ends in the notice about an unknown venue.
   */
  protected readonly venue = servedResource('venue', {
    params: computed(() => this.game().stadiumId ?? null),
    // Without an id, null is emitted at once and neither request is sent.
    load: (id) => (id ? this.loadVenue(id) : of(null)),
  });

  constructor() {
    inject(GameService).setMeta(inject(Router).url, 'map');
  }

  /**
   * `forkJoin` emits once, after both requests have completed, and an error in either one fails
   * the whole venue.
   */
  private loadVenue(id: Id) {
    return forkJoin([this.apiGameFieldService.getStadium(id), this.apiGameFieldService.getLatAndLng(id)]).pipe(
      map(([{ name, address }, geocoded]) => {
        // A missing answer, a missing list and an empty list all give undefined here. The
        // stadium's own address is then shown and `position` stays undefined, which leaves out the
        // map and the directions button.
        const place = geocoded?.results?.at(0);
        return { name, address: place?.formatted_address ?? address, position: place?.geometry.location };
      }),
    );
  }
}
