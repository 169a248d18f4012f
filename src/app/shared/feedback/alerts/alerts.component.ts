import { booleanAttribute, Component, computed, input, linkedSignal, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

export type AlertType = 'success' | 'info' | 'warning' | 'danger' | 'error';

const icons: Record<string, string> = {
  success: 'fa-circle-check',
  info: 'fa-circle-info',
  warning: 'fa-triangle-exclamation',
  danger: 'fa-circle-exclamation',
};

/** A coloured box with a message: a text, a key of the catalogue, or what stands inside the element. */
@Component({
  selector: 'app-alerts',
  imports: [TranslatePipe],
  template: `
    @if (isShown()) {
      <div [class]="'alert alert-' + look()" [attr.role]="isUrgent() ? 'alert' : 'status'">
        <i [class]="'fas ' + icon()" aria-hidden="true"></i>
        <div class="message">{{ mensaje() ?? '' | translate }}<ng-content /></div>
        @if (dismissable()) {
          <button class="close" type="button" [attr.aria-label]="'global.common.close' | translate" (click)="close()">
            <span aria-hidden="true">×</span>
          </button>
        }
      </div>
    }
  `,
  styleUrl: './alerts.component.scss',
})
export class AlertsComponent {
  readonly type = input<AlertType | string>('info');
  readonly mensaje = input<string | null>();
  readonly dismissable = input(false, { transform: booleanAttribute });
  /** The person has closed the box. A new message shows it again; to show the same one again, clear it here first. */
  readonly closed = output();

  private readonly isClosed = linkedSignal({ source: this.mensaje, computation: () => false });

  protected readonly isShown = computed(() => !this.isClosed() && this.mensaje() !== '' && this.mensaje() !== null);
  protected readonly look = computed(() => (this.type() === 'error' ? 'danger' : this.type()));
  protected readonly icon = computed(() => icons[this.look()] ?? icons['info']);
  protected readonly isUrgent = computed(() => this.look() === 'danger' || this.look() === 'warning');

  protected close(): void {
    this.isClosed.set(true);
    this.closed.emit();
  }
}
