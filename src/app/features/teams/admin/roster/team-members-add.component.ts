import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';

const roleNames = new Map([
  ['players', 'jugador'],
  ['coaches', 'entrenador'],
]);

/** Offers the two ways of adding a member. The URL fragment names the role. */
@Component({
  selector: 'app-team-members-add',
  imports: [MatButton, RouterLink],
  template: `
    <h2>Añadir {{ role() }}</h2>
    <a matButton="outlined" routerLink="./user" preserveFragment>
      <i class="fas fa-plus" aria-hidden="true"></i>
      Seleccionar usuario existente
    </a>
    <a matButton="outlined" routerLink="./new" preserveFragment>
      <i class="fas fa-plus" aria-hidden="true"></i>
      Crear nuevo usuario
    </a>
  `,
  styles: `
    :host {
      --mat-button-outlined-container-height: 56px;

      display: grid;
      max-width: 420px;
      gap: var(--space-4);
      padding-top: var(--space-3);
    }
  `,
})
export class TeamMembersAddComponent {
  private readonly fragment = toSignal(inject(ActivatedRoute).fragment);

  protected readonly role = computed(() => roleNames.get(this.fragment() ?? ''));
}
