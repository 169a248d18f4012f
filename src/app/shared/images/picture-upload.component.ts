import { booleanAttribute, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import type { OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, switchMap } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { LabelPipe } from '@shared/text/label.pipe';
import { readPicture } from './read-picture';

/** Stores a picture, which comes as a data URL. */
export type SendPicture<Stored> = (picture: string, file: File, progress: UploadProgress) => Observable<Stored>;

/** In milliseconds. */
const longestStandstill = 20_000;

/** Sends a picture as soon as it is shown, and offers to send it again if that fails. */
@Component({
  selector: 'app-picture-upload',
  imports: [LabelPipe, TranslatePipe],
  template: `
    <img alt="" [src]="preview" />
    @if (hasStopped()) {
      <button
        type="button"
        [attr.aria-label]="'global.state.retry' | translate | label: file().name"
        (click)="upload()"
      >
        <i class="fas fa-rotate-right" aria-hidden="true"></i>
      </button>
    } @else {
      <progress [value]="sentPart()" [attr.aria-label]="file().name"></progress>
    }
  `,
  styleUrl: './picture-upload.component.scss',
})
export class PictureUploadComponent<Stored> implements OnInit {
  private readonly destroyRef = inject(DestroyRef);

  readonly file = input.required<File>();
  readonly send = input.required<SendPicture<Stored>>();
  /** Whether the upload goes on when this component is gone. `cancel` stops it all the same. */
  readonly outlasts = input(false, { transform: booleanAttribute });
  /** Emits when an upload that had stopped goes on. */
  readonly resumed = output();
  readonly stored = output<Stored>();
  /** Emits the error, or null if the upload has merely come to a standstill. */
  readonly stopped = output<unknown>();

  protected preview = '';
  protected readonly sentPart = signal(0);
  protected readonly hasStopped = signal(false);
  private running?: Subscription;
  private standstill?: ReturnType<typeof setTimeout>;

  ngOnInit(): void {
    this.preview = URL.createObjectURL(this.file());
    this.destroyRef.onDestroy(() => {
      clearTimeout(this.standstill);
      URL.revokeObjectURL(this.preview);
      if (!this.outlasts()) this.cancel();
    });
    this.upload();
  }

  cancel(): void {
    this.running?.unsubscribe();
  }

  protected upload(): void {
    this.cancel();
    this.moveTo(0);
    this.running = defer(() => readPicture(this.file()))
      .pipe(switchMap((picture) => this.send()(picture, this.file(), (part) => this.moveTo(part))))
      .subscribe({
        next: (stored) => this.destroyRef.destroyed || this.stored.emit(stored),
        error: (error: unknown) => this.stop(error),
      });
  }

  /** An upload at a standstill goes on, because the line may come back. The user need not wait for that, though. */
  private moveTo(part: number): void {
    if (this.destroyRef.destroyed) return;
    if (this.hasStopped()) this.resumed.emit();
    this.hasStopped.set(false);
    this.sentPart.set(part);
    clearTimeout(this.standstill);
    this.standstill = setTimeout(() => this.stop(null), longestStandstill);
  }

  private stop(error: unknown): void {
    if (this.destroyRef.destroyed) return;
    clearTimeout(this.standstill);
    this.hasStopped.set(true);
    this.stopped.emit(error);
  }
}
