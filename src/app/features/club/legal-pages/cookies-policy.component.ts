import { Component } from '@angular/core';
import { environment } from '@environments/environment';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LegalPageComponent } from './legal-page.component';

const columns = ['NOMBRE', 'TIPO', 'PROPIEDAD', 'FINALIDAD', 'PLAZO', 'OBSERVACIONES'];

// prettier-ignore
const cookies = [
  ['_ga', 'Analítica', 'Google Analytics', 'Distingue a los visitantes únicos. Se crea en la primera visita con un navegador; las siguientes visitas con ese navegador cuentan como del mismo usuario.', '2 años', 'Persistente'],
  ['_gat', 'Analítica', 'Google Analytics', 'Limita la frecuencia de las solicitudes de recogida de datos en los sitios con mucho tráfico.', '10 Minutos', 'Sesión'],
  ['_gid', 'Analítica', 'Google Analytics', 'Distingue a los usuarios.', '24 Horas', 'Sesión'],
  ['cookies_acceptance', 'Técnica', 'Propia', 'Recuerda que el usuario ha aceptado la política de cookies.', '365 días', ''],
  ['lang', 'Técnica', 'Propia', 'Conserva el idioma en el que navega el usuario.', '24 horas', 'Sesión'],
  ['language', 'Técnica', 'Propia', 'Indica al servidor el idioma elegido, para que las páginas lleguen ya en ese idioma.', '365 días', 'Persistente'],
  ['personalization_id', 'Social', 'Twitter', 'La usa el complemento de Twitter para recopilar información sobre los usuarios de ese servicio.', '2 años', 'Persistente'],
  ['pd', 'Social', 'Facebook', 'La usa el complemento de Facebook para que el usuario pueda compartir contenidos en esa red.', '2 años', 'Persistente'],
];

/** The fixed text is the same for every club and names the platform's operator. */
@Component({
  selector: 'app-cookies-policy',
  imports: [ContactTextComponent, LegalPageComponent],
  templateUrl: './cookies-policy.component.html',
})
export class CookiesPolicyComponent {
  protected readonly operator = environment.zaldek;
  protected readonly links = environment.legalLinks;
  protected readonly columns = columns;
  protected readonly cookies = cookies;
  protected readonly browsers = [
    { name: 'Chrome', help: this.links.chrome },
    { name: 'Internet Explorer. Versión 11', help: this.links.internetExplorer },
    { name: 'Firefox. Versión 65.0.1', help: this.links.firefox },
    { name: 'Safari Versión 5.1', help: this.links.safari },
    { name: 'Opera', help: this.links.opera },
  ];
}
