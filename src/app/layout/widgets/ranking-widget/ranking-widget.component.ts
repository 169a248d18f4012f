import { Component } from '@angular/core';
import { RankingBoxComponent } from '../ranking-dialog/ranking-box.component';

@Component({
  selector: 'app-ranking-widget',
  imports: [RankingBoxComponent],
  template: '<section id="ranking-widget"><app-ranking-box /></section>',
  styleUrl: './ranking-widget.component.scss',
})
export class RankingWidgetComponent {}
