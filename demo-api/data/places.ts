/** Countries by their ISO number, Spanish provinces and towns by their official codes. */

export interface Place {
  id: string;
  name: string;
}
export interface Region extends Place {
  countryId: string;
}
/**
 * A Spanish town's regionId is its id divided by 1000 and rounded down: 1059 gives 1 and 46250
 * gives 46, so the last three digits belong to the town. Foreign towns take the id straight from
 * their region, because dividing 200101 would give 200 instead of 2001.
 */
export interface Town extends Place {
  regionId: string;
}

const listed = (text: string): Place[] =>
  text.split(',').map((entry) => {
    // Leading and trailing white space is dropped, so lists may wrap over several lines. A name
    // can't contain a comma, and a trailing comma leaves an empty entry that doesn't match, which
    // throws while the module loads. Ids stay strings.
    const [, id, name] = /^\s*(\d+) (.+?)\s*$/.exec(entry)!;
    return { id, name };
  });

/**
 * Must equal Spain's id in the countries list. It also separates the provinces from the foreign
 * regions when towns are built.
 */
export const spain = '724';

export const countries: Place[] = listed(
  `724 España, 20 Andorra, 32 Argentina, 76 Brasil, 156 China, 170 Colombia, 218 Ecuador, 250 Francia, 276 Alemania,
  380 Italia, 504 Marruecos, 620 Portugal, 642 Rumanía, 686 Senegal, 804 Ucrania, 826 Reino Unido`,
);

const provinces = listed(
  `1 Álava, 2 Albacete, 3 Alicante, 4 Almería, 5 Ávila, 6 Badajoz, 7 Illes Balears, 8 Barcelona, 9 Burgos, 10 Cáceres,
  11 Cádiz, 12 Castellón, 13 Ciudad Real, 14 Córdoba, 15 A Coruña, 16 Cuenca, 17 Girona, 18 Granada, 19 Guadalajara,
  20 Gipuzkoa, 21 Huelva, 22 Huesca, 23 Jaén, 24 León, 25 Lleida, 26 La Rioja, 27 Lugo, 28 Madrid, 29 Málaga,
  30 Murcia, 31 Navarra, 32 Ourense, 33 Asturias, 34 Palencia, 35 Las Palmas, 36 Pontevedra, 37 Salamanca,
  38 Santa Cruz de Tenerife, 39 Cantabria, 40 Segovia, 41 Sevilla, 42 Soria, 43 Tarragona, 44 Teruel, 45 Toledo,
  46 Valencia, 47 Valladolid, 48 Bizkaia, 49 Zamora, 50 Zaragoza, 51 Ceuta, 52 Melilla`,
);

/**
 * Regions by country id. Each region id is the country id plus two digits, which keeps it clear of
 * the provinces' 1 to 52. Countries left out, such as 32, simply have no regions.
 */
const abroad: Record<string, string> = {
  '20': '2001 Andorra la Vella, 2002 Escaldes-Engordany',
  '250': '25001 Occitania, 25002 Nueva Aquitania, 25003 Isla de Francia',
  '276': '27601 Baviera, 27602 Berlín, 27603 Hesse',
  '380': '38001 Lombardía, 38002 Lacio, 38003 Sicilia',
  '504': '50401 Casablanca-Settat, 50402 Oriental, 50403 Tánger-Tetuán-Alhucemas',
  '620': '62001 Lisboa, 62002 Oporto, 62003 Algarve',
  '642': '64201 Bucarest, 64202 Cluj, 64203 Iași',
  '826': '82601 Inglaterra, 82602 Escocia, 82603 Gales',
};

/**
 * Has to be defined before towns, which adds one capital for each foreign region: 2001 yields town
 * 200101.
 */
export const regions: Region[] = [
  ...provinces.map((place) => ({ ...place, countryId: spain })),
  ...Object.entries(abroad).flatMap(([countryId, text]) => listed(text).map((place) => ({ ...place, countryId }))),
];

// The demo clubs' own towns, 46900 and 17900, are made up.
export const towns: Town[] = listed(
  `1059 Vitoria-Gasteiz, 2003 Albacete, 3014 Alicante, 3065 Elche, 3031 Benidorm, 4013 Almería, 5019 Ávila,
  6015 Badajoz, 7040 Palma, 8019 Barcelona, 8101 L’Hospitalet de Llobregat, 8121 Mataró, 8279 Terrassa, 9059 Burgos,
  10037 Cáceres, 11012 Cádiz, 12040 Castelló de la Plana, 13034 Ciudad Real, 14021 Córdoba, 15030 A Coruña, 16078 Cuenca,
  17079 Girona, 17066 Figueres, 17114 Olot, 17900 Puigserena, 18087 Granada, 19130 Guadalajara,
  20069 Donostia / San Sebastián, 21041 Huelva, 22125 Huesca, 23050 Jaén, 24089 León, 25120 Lleida, 26089 Logroño,
  27028 Lugo, 28079 Madrid, 28005 Alcalá de Henares, 28065 Getafe, 28092 Móstoles, 29067 Málaga, 30030 Murcia,
  30016 Cartagena, 30024 Lorca, 31201 Pamplona / Iruña, 32054 Ourense, 33044 Oviedo, 33024 Gijón, 34120 Palencia,
  35016 Las Palmas de Gran Canaria, 36038 Pontevedra, 36057 Vigo, 37274 Salamanca, 38038 Santa Cruz de Tenerife,
  39075 Santander, 40194 Segovia, 41091 Sevilla, 41038 Dos Hermanas, 42173 Soria, 43148 Tarragona, 43123 Reus,
  44216 Teruel, 45168 Toledo, 46250 València, 46131 Gandia, 46220 Sagunt, 46244 Torrent, 46900 Valmarín,
  47186 Valladolid, 48020 Bilbao, 48044 Getxo, 49275 Zamora, 50297 Zaragoza, 51001 Ceuta, 52001 Melilla`,
)
  .map((place) => ({ ...place, regionId: String(Math.floor(Number(place.id) / 1000)) }))
  .concat(
    regions
      .filter(({ countryId }) => countryId !== spain)
      .map(({ id, name }) => ({ id: `${id}01`, name: `${name} (capital)`, regionId: id })),
  );

/** A few postal codes for every province, and more for the demo clubs' provinces. */
export const postalCodes: { id: string; code: string }[] = provinces
  .flatMap(({ id }) => {
    // Padding keeps the code at five digits: province 1 gives 01001. The id built at the end drops
    // the zero again and becomes 1001, so id and code differ for provinces 1 to 9.
    const province = id.padStart(2, '0');
    // Created anew for each province, because the pushes below would otherwise carry over into the
    // provinces that follow.
    const endings = ['001', '002', '003', '004', '005'];
    // Compares the unpadded id, so a single-digit province would have to be written without its
    // zero. With these eight extras, province 46 ends up with thirteen codes.
    if (id === '46') endings.push('006', '015', '022', '460', '500', '700', '900', '991');
    if (id === '17') endings.push('007', '190', '600', '800', '991');
    if (id === '30') endings.push('009', '100', '201', '202', '800');
    return endings.map((ending) => province + ending);
  })
  .map((code) => ({ id: String(Number(code)), code }));
