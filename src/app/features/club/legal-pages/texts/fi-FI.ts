import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'fi',
  owner: ['Omistaja', 'Toiminimi', 'Y-tunnus', 'Osoite', 'Sähköposti', 'Myöntämisnumero', 'Myöntämispäivä'],
  cookieColumns: ['NIMI', 'TYYPPI', 'OMISTAJA', 'TARKOITUS', 'AIKA', 'HUOMAUTUKSET'],
  cookies: [
    ['_ga', 'Analytiikka', 'Google Analytics', 'Erottaa yksittäiset kävijät toisistaan. Luodaan ensimmäisellä käynnillä selaimella; myöhemmät käynnit samalla selaimella lasketaan samalle käyttäjälle.', '2 vuotta', 'Pysyvä'],
    ['_gat', 'Analytiikka', 'Google Analytics', 'Rajoittaa tietojen keräämisen tiheyttä vilkkailla sivustoilla.', '10 minuuttia', 'Istunto'],
    ['_gid', 'Analytiikka', 'Google Analytics', 'Erottaa käyttäjät toisistaan.', '24 tuntia', 'Istunto'],
    ['cookies_acceptance', 'Tekninen', 'Oma', 'Muistaa, että käyttäjä on hyväksynyt evästekäytännön.', '365 päivää', ''],
    ['lang', 'Tekninen', 'Oma', 'Säilyttää kielen, jolla käyttäjä selaa sivustoa.', '24 tuntia', 'Istunto'],
    ['language', 'Tekninen', 'Oma', 'Kertoo palvelimelle valitun kielen, jotta sivut tulevat valmiiksi sillä kielellä.', '365 päivää', 'Pysyvä'],
    ['personalization_id', 'Sosiaalinen media', 'Twitter', 'Twitterin liitännäinen kerää sillä tietoa palvelun käyttäjistä.', '2 vuotta', 'Pysyvä'],
    ['pd', 'Sosiaalinen media', 'Facebook', 'Facebookin liitännäinen käyttää sitä, jotta käyttäjä voi jakaa sisältöä verkostossa.', '2 vuotta', 'Pysyvä'],
  ],
  browsers: ['Chrome', 'Internet Explorer, versio 11', 'Firefox, versio 65.0.1', 'Safari, versio 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Käyttöehdot ja oikeudelliset tiedot',
      html: `
<h2>1. Kuka omistaa sivuston</h2>
<p>Sähköisiä palveluja koskevan lain mukaisesti tässä ovat tämän verkkosivuston ja sen mobiilisovelluksen (jäljempänä ”Sivusto”) omistajan tiedot:</p>
{{owner}}
<h2>2. Tarkoitus ja hyväksyminen</h2>
<p>Sivusto kertoo seuran urheilutoiminnasta. Jäsenet voivat lukea uutisia, katsoa joukkueita, otteluita ja kalentereita, ilmoittautua toimintaan, maksaa ja saada ilmoituksia. <b>Sivuston käyttäminen tarkoittaa näiden ehtojen hyväksymistä.</b> Jos et hyväksy niitä, et saa käyttää Sivustoa.</p>
<p>Ilmoittautumisilla ja ostoksilla voi olla omat ehtonsa. Ne näytetään ennen vahvistamista, ja ne menevät näiden edelle siinä, mitä ne säätelevät.</p>
<h2>3. Käyttäjätilit</h2>
<p>Osa palveluista vaatii tilin. Tilin luoja sitoutuu antamaan oikeat tiedot ja pitämään ne ajan tasalla. <b>Salasana on henkilökohtainen, eikä sitä saa luovuttaa.</b> Jos epäilet, että joku muu tietää sen, vaihda se ja ilmoita asiasta osoitteeseen {{clubMail}}.</p>
<p><b>Lapset, jotka eivät vielä voi antaa suostumusta itse, tarvitsevat tiliä varten vanhemman tai huoltajan suostumuksen.</b> Alaikäisen ilmoittautumiset ja maksut kuuluvat hänen huoltajalleen.</p>
<h2>4. Käyttösäännöt</h2>
<p>Sivuston käyttäjä sitoutuu noudattamaan lakia, hyvää tapaa ja urheilun kunnioittavaa henkeä. Erityisesti on <b>kiellettyä</b>:</p>
<ul>
  <li>julkaista laitonta, väkivaltaista, syrjivää tai loukkaavaa sisältöä tai häiritä muita;</li>
  <li>levittää muiden, varsinkin lasten, kuvia tai tietoja ilman tarvittavaa lupaa;</li>
  <li>esiintyä toisena henkilönä tai käyttää luvatta tilejä tai rajattuja alueita;</li>
  <li>lähettää pyytämätöntä mainontaa tai kerätä muiden käyttäjien tietoja;</li>
  <li>tuoda haittaohjelmia tai vaikeuttaa Sivuston toimintaa.</li>
</ul>
<p>{{clubName}} voi poistaa sisällöt ja sulkea tilit, jotka rikkovat näitä sääntöjä.</p>
<h2>5. Käyttäjien sisältö</h2>
<p><b>Jokainen käyttäjä vastaa julkaisemistaan teksteistä, kuvista ja videoista</b> ja takaa, että hänellä on niihin oikeus. Hän säilyttää oikeutensa ja antaa omistajalle maksuttoman, rinnakkaisen luvan näyttää sisältöä Sivustolla ja seuran profiileissa sosiaalisessa mediassa niin kauan kuin se on julkaistuna.</p>
<p>Jos jokin sisältö loukkaa oikeuksiasi, kirjoita osoitteeseen {{clubMail}} ja kerro, missä se on ja miksi se pitää poistaa.</p>
<h2>6. Ilmoittautumiset ja maksut</h2>
<p>Hinta, verot, määräajat ja maksutavat kerrotaan ennen kunkin ilmoittautumisen tai ostoksen vahvistamista. Ilmoittautuminen voi jäädä odottamaan seuran hyväksyntää. Peruutuksiin ja palautuksiin sovelletaan kunkin toiminnan ehtoja, eivätkä ne rajoita kuluttajan lakisääteisiä oikeuksia.</p>
<h2>7. Tekijänoikeudet ja teollisoikeudet</h2>
<p>Sivuston tunnukset, tavaramerkit, tekstit, kuvat ja ohjelmat kuuluvat omistajalle tai muille. <b>Niitä ei saa kopioida, levittää eikä muuttaa ilman lupaa</b>, paitsi lain sallimissa tapauksissa. Julkisten sivujen linkkejä saa jakaa.</p>
<h2>8. Vastuu ja linkit</h2>
<p>Omistaja huolehtii siitä, että Sivusto on käytettävissä ja sen tiedot oikein, mutta ei voi taata, ettei katkoja tai virheitä esiinny. Aikataulut, tulokset ja sarjataulukot ovat ohjeellisia: kunkin kilpailun järjestäjän julkaisemat tiedot pätevät.</p>
<p>Omistaja ei hallitse muiden sivustoja, joille linkit vievät, ja poistaa linkin heti, kun saa tietää sen johtavan laittomaan sisältöön. Mikään edellä sanottu ei rajoita vastuuta, jota laki ei salli sulkea pois.</p>
<h2>9. Henkilötiedot ja evästeet</h2>
<p>Tietojesi käsittely kerrotaan <a href="{{privacy}}">tietosuojaselosteessa</a> ja evästeiden käyttö <a href="{{cookies}}">evästekäytännössä</a>.</p>
<h2>10. Muutokset, sovellettava laki ja tuomioistuin</h2>
<p>Omistaja voi päivittää näitä ehtoja. Muutokset ovat voimassa julkaisemisesta alkaen eivätkä vaikuta jo vahvistettuihin ilmoittautumisiin tai ostoksiin.</p>
<p><b>Näihin ehtoihin sovelletaan omistajan kotimaan lakia.</b> Riidat ratkaistaan lain mukaan toimivaltaisissa tuomioistuimissa; kuluttaja voi kääntyä kotipaikkansa tuomioistuimen puoleen.</p>
`,
    },
    privacy: {
      heading: 'Tietosuojaseloste',
      html: `
<p>Tämä seloste kertoo, miten {{clubName}} käsittelee tämän verkkosivuston ja sen mobiilisovelluksen käyttäjien henkilötietoja asetuksen (EU) 2016/679 (GDPR) ja kansallisen tietosuojalain mukaisesti.</p>
<h2>1. Rekisterinpitäjä</h2>
{{owner}}
<h2>2. Mitä tietoja käsittelemme</h2>
<p>Käsittelemme tietoja, joita sinä tai huoltajasi annatte meille, ja tietoja, joita syntyy toiminnastasi seurassa. Käyttämiesi palvelujen mukaan ne voivat olla:</p>
<ul>
  <li>tunniste- ja yhteystietoja, kuten nimi, syntymäaika, henkilötodistus, valokuva, osoite, puhelinnumero ja sähköposti;</li>
  <li>urheilutietoja, kuten joukkue, kokoonpanot, läsnäolo ja tulokset;</li>
  <li>ilmoittautumistesi vastauksia ja asiakirjoja;</li>
  <li>pankki- ja laskutustietoja;</li>
  <li>terveystietoja, kun vamma kirjataan tai ilmoittautuminen kysyy niitä;</li>
  <li>julkaisujasi, kommenttejasi ja viestejäsi sekä yhteytesi teknisiä tietoja.</li>
</ul>
<p>Jokainen lomake kertoo, mitkä tiedot ovat pakollisia; ilman niitä emme voi käsitellä pyyntöä.</p>
<h2>3. Mihin ja millä oikeusperusteella</h2>
<ul>
  <li>Tilisi, ilmoittautumistesi, joukkueisiin osallistumisesi, maksujen ja toimintaa koskevien ilmoitusten hoitaminen: seurasuhteesi täytäntöönpano (GDPR:n 6 artiklan 1 kohdan b alakohta).</li>
  <li>Kirjanpidon, verotuksen ja urheilun velvoitteiden täyttäminen: lakisääteinen velvoite (c alakohta).</li>
  <li>Kysymyksiisi vastaaminen, kuvasi julkaiseminen ja markkinointiviestit: suostumuksesi (a alakohta).</li>
  <li>Vammojen seuranta ja muiden terveystietojen käsittely: nimenomainen suostumuksesi (9 artiklan 2 kohdan a alakohta).</li>
  <li>Palvelun turvallisuus ja väärinkäytön estäminen: oikeutettu etumme (6 artiklan 1 kohdan f alakohta).</li>
</ul>
<p>Emme tee sinua koskevia päätöksiä pelkästään automaattisen käsittelyn perusteella.</p>
<h2>4. Alaikäiset</h2>
<p>Kun käsittely perustuu suostumukseen, vanhempi tai huoltaja antaa sen niiden lasten puolesta, jotka eivät vielä voi antaa sitä itse, ja voi myös käyttää heidän oikeuksiaan heidän nimissään.</p>
<h2>5. Kuinka kauan säilytämme niitä</h2>
<p>Säilytämme tiedot niin kauan kuin suhteesi seuraan kestää tai kunnes peruutat suostumuksesi. Sen jälkeen ne lukitaan ajaksi, jona oikeudellista vastuuta voidaan vaatia, ja lopuksi poistetaan.</p>
<h2>6. Kuka voi saada niitä</h2>
<p>Emme myy tietojasi. Luovutamme niitä vain tarvittaessa:</p>
<ul>
  <li>liitoille, kilpailujen järjestäjille ja vakuutusyhtiöille lisenssejä ja vakuutuksia varten;</li>
  <li>pankeille ja maksupalveluille maksujen perimiseksi;</li>
  <li>viranomaisille ja tuomioistuimille, kun laki vaatii sitä;</li>
  <li>palveluntarjoajille, jotka käsittelevät niitä puolestamme, esimerkiksi ylläpitoa ja ilmoitusten lähettämistä varten.</li>
</ul>
<p>Sivuston avoimilla sivuilla julkaistun näkee jokainen kävijä. Jos palveluntarjoaja käsittelee tietoja Euroopan talousalueen ulkopuolella, se tekee sen GDPR:n V luvun vaatimin takein.</p>
<h2>7. Oikeutesi</h2>
<p>Voit saada pääsyn tietoihisi, oikaista tai poistaa ne, vastustaa niiden käsittelyä, rajoittaa sitä ja pyytää tietojen siirtämistä. Voit myös peruuttaa suostumuksesi milloin tahansa; se ei vaikuta aiemman käsittelyn lainmukaisuuteen.</p>
<p>Käytä oikeuksiasi kirjoittamalla osoitteeseen {{clubMail}} tai {{clubAddress}}. Se on maksutonta, ja vastaamme kuukauden kuluessa. Jos et ole tyytyväinen, voit valittaa tietosuojaviranomaiselle.</p>
<h2>8. Turvallisuus, evästeet ja muutokset</h2>
<p>Suojaamme tietosi riskiin sopivilla teknisillä ja organisatorisilla toimilla. Evästeiden käyttö kerrotaan <a href="{{cookies}}">evästekäytännössä</a>. Jos tämä seloste muuttuu, julkaisemme uuden version täällä.</p>
`,
    },
    cookies: {
      heading: 'Evästekäytäntö',
      html: `
<h2>TIETOA EVÄSTEISTÄ</h2>
<p>Evästeet ja vastaavat tekniikat, kuten paikalliset jaetut objektit, flash-evästeet ja pikselit, ovat työkaluja, joilla verkkopalvelimet tallentavat ja lukevat tietoa kävijöistään ja saavat sivuston toimimaan oikein.</p>
<p>Niiden avulla palvelin voi muistaa joitakin käyttäjän tietoja, kuten näyttöasetukset, nimen ja salasanan tai kiinnostavat tuotteet.</p>
<h2>SUOSTUMUSTA VAATIVAT EVÄSTEET JA POIKKEUKSET</h2>
<p>Laki vaatii käyttäjän nimenomaisen suostumuksen, ennen kuin hän selaa sivuja, jotka käyttävät muita kuin välttämättömiä evästeitä.</p>
<p>Euroopan unionin direktiivin mukaan analytiikka-, mainos- ja kumppanuusevästeet vaativat tietoon perustuvan suostumuksen. Poikkeuksena ovat tekniset evästeet ja ne, joita tarvitaan käyttäjän pyytämään palveluun.</p>
<h2>TÄMÄN SIVUSTON EVÄSTETYYPIT</h2>
<h3>TARKOITUKSEN MUKAAN</h3>
<ul>
  <li><b>Tekniset ja toiminnalliset evästeet:</b> niiden avulla sivustoa ja sen toimintoja ja palveluja voi käyttää.</li>
  <li><b>Analytiikkaevästeet:</b> niillä mitataan sivuston käyttöä sen parantamiseksi.</li>
</ul>
<h3>OMISTAJAN MUKAAN</h3>
<ul>
  <li><b>Omat evästeet:</b> ne lähetetään sivuston julkaisijan hallitsemasta laitteesta tai verkkotunnuksesta.</li>
  <li><b>Muiden evästeet:</b> ne lähetetään toisen tahon laitteesta tai verkkotunnuksesta, ja tämä käsittelee saadut tiedot.</li>
</ul>
<h3>SÄILYTYSAJAN MUKAAN</h3>
<ul>
  <li><b>Istuntoevästeet:</b> ne säilyttävät tietoja vain sivustolla käynnin ajan.</li>
  <li><b>Pysyvät evästeet:</b> ne pysyvät laitteella niiden haltijan määräämän ajan, muutamasta minuutista useisiin vuosiin.</li>
</ul>
<h2>HENKILÖTIETOJEN KÄSITTELY</h2>
<p>{{operatorName}} vastaa käyttäjän henkilötietojen käsittelystä 27. huhtikuuta 2016 annetun asetuksen (EU) 2016/679 (GDPR) mukaisesti.</p>
<p><b>Käsittelyn tarkoitukset:</b> tämän sivun taulukossa kunkin evästeen kohdalla mainitut.</p>
<p><b>Oikeusperuste:</b> käyttäjän suostumus (GDPR:n 6 artiklan 1 kohta).</p>
<p><b>Säilytysaika:</b> taulukossa kunkin evästeen kohdalla mainittu.</p>
<p><b>Tietojen luovutus:</b> tietoja ei luovuteta muille, paitsi heidän omien evästeidensä kautta tai lain velvoittaessa.</p>
<h3>Käyttäjän oikeudet:</h3>
<p>Peruuttaa suostumus milloin tahansa.</p>
<p>Saada pääsy tietoihinsa, oikaista, siirtää ja poistaa ne sekä rajoittaa käsittelyä tai vastustaa sitä.</p>
<p>Valittaa valvontaviranomaiselle (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>), jos käsittely ei käyttäjän mielestä noudata sääntöjä.</p>
<h3>Yhteystiedot näiden oikeuksien käyttämiseen:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Sähköposti: {{operatorEmail}}</p>
<h2>EVÄSTEET</h2>
{{cookieTable}}
<p>Lisätietoa Google Analyticsin evästeiden poistamisesta käytöstä:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Googlen tietosuojakäytäntö</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Google Analyticsin estäminen</a></li>
</ul>
<h2>EVÄSTEIDEN POISTAMINEN YLEISIMMISSÄ SELAIMISSA</h2>
{{browserTable}}
`,
    },
  },
};
