/*
 * Gathers what the clubs' public sites show: banners, content pages, menu items and the address of
 * the content files. The banners are built anew on each call, so changes to one result do not
 * reach the next.
 */
import type { BannerRecord } from '../../src/app/core/records/site.ts';
import { apiAddress } from '../settings.ts';
import { contentPages, menus } from './content.ts';

export type Banner = BannerRecord & { clubId: string };

const banners = (): Banner[] => {
  // Ids count from 1 after the club id, and `order` from 0 across all positions together: the left
  // banner of club 1 is the fourth entry, so it has id 14 and order 3. A banner is visible unless
  // its entry says false.
  const of = (clubId: string, list: [Banner['position'], string, string, boolean?][]): Banner[] =>
    list.map(([position, name, url, visible = true], index) => ({
      id: `${clubId}${index + 1}`,
      clubId,
      name,
      url,
      position,
      visible,
      order: index,
    }));
  return [
    ...of('1', [
      ['top', 'Hazte socio: Tu asiento en el Faro te espera', 'http://localhost/registrations'],
      ['top', 'Campus del Faro: Balón por la mañana, playa por la tarde', '/registrations'],
      ['top', 'Rebajas de otra temporada: Ya pasaron', '/', false],
      ['left', 'Tienda del club: Camisetas 12 €', 'https://tienda.example/valmarin'],
      ['right', 'Busca tu equipo: De 6 a 99 años', '/team/select'],
      ['right', 'Dona material: Gracias', '/club/contact'],
    ]),
    ...of('2', [
      ['top', 'Força Unió: Fes-te soci', 'http://club2.localhost/registrations'],
      ['right', 'Bar del Molí: Entrepans calents', 'https://bar.example/moli'],
    ]),
    ...of('3', [['top', 'Copa del Litoral: Cuartos de final', '/competitions/standings']]),
  ];
};

export const createSite = (today: Date) => ({
  banners: banners(),
  contentPages: contentPages(today),
  menuItems: menus(),
  contentSiteUrl: apiAddress('/assets/content/'),
});
