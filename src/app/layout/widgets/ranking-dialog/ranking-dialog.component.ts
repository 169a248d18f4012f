/*
 * Shows the ranking box in a Material dialog, which passes the opener's data to the box and closes
 * on its event.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import type { Id } from '@core/records';
import { RankingBoxComponent } from './ranking-box.component';

/**
 * Both values are required here and replace the box's own defaults of 10 and "-1".
 */
export interface RankingDialogData {
  maxUsers: number;
  userId: Id;
}

/** The ranking as a dialog. */
@Component({
  selector: 'app-ranking-dialog',
  imports: [RankingBoxComponent],
  template: `
    <app-ranking-box
      [maxUsers]="data.maxUsers"
      [userId]="data.userId"
      [isClosable]="true"
      (closed)="dialogRef.close()"
    />
  `,
})
export class RankingDialogComponent {
  protected readonly data = inject<RankingDialogData>(MAT_DIALOG_DATA);
  protected readonly dialogRef = inject(MatDialogRef);
}
