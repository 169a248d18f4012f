import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'eu',
  owner: ['Titularra', 'Izen komertziala', 'IFZ', 'Egoitza soziala', 'Helbide elektronikoa', 'Jaulkitze-zenbakia', 'Jaulkitze-data'],
  cookieColumns: ['IZENA', 'MOTA', 'JABEA', 'HELBURUA', 'EPEA', 'OHARRAK'],
  cookies: [
    ['_ga', 'Analitikoa', 'Google Analytics', 'Bisitari bakarrak bereizten ditu. Nabigatzaile batekin egindako lehen bisitan sortzen da; nabigatzaile horrekin egindako hurrengo bisitak erabiltzaile berarenak direla ulertzen da.', '2 urte', 'Iraunkorra'],
    ['_gat', 'Analitikoa', 'Google Analytics', 'Trafiko handiko webguneetan datuak biltzeko eskaeren maiztasuna mugatzen du.', '10 minutu', 'Saiokoa'],
    ['_gid', 'Analitikoa', 'Google Analytics', 'Erabiltzaileak bereizten ditu.', '24 ordu', 'Saiokoa'],
    ['cookies_acceptance', 'Teknikoa', 'Propioa', 'Erabiltzaileak cookie-politika onartu duela gogoratzen du.', '365 egun', ''],
    ['lang', 'Teknikoa', 'Propioa', 'Erabiltzaileak nabigatzeko darabilen hizkuntza gordetzen du.', '24 ordu', 'Saiokoa'],
    ['language', 'Teknikoa', 'Propioa', 'Zerbitzariari aukeratutako hizkuntza adierazten dio, orriak hizkuntza horretan irits daitezen.', '365 egun', 'Iraunkorra'],
    ['personalization_id', 'Soziala', 'Twitter', 'Twitterren osagarriak erabiltzen du zerbitzu horren erabiltzaileei buruzko informazioa biltzeko.', '2 urte', 'Iraunkorra'],
    ['pd', 'Soziala', 'Facebook', 'Facebooken osagarriak erabiltzen du erabiltzaileak sare horretan edukiak parteka ditzan.', '2 urte', 'Iraunkorra'],
  ],
  browsers: ['Chrome', 'Internet Explorer, 11. bertsioa', 'Firefox, 65.0.1 bertsioa', 'Safari, 5.1 bertsioa', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Erabilera-baldintzak eta lege-oharra',
      html: `
<h2>1. Nor den titularra</h2>
<p>Informazioaren gizartearen zerbitzuei eta merkataritza elektronikoari buruzko uztailaren 11ko 34/2002 Legearen 10. artikulua betez, hauek dira webgune honen eta haren aplikazio mugikorraren (aurrerantzean, «Gunea») titularraren datuak:</p>
{{owner}}
<h2>2. Xedea eta onarpena</h2>
<p>Guneak klubaren kirol-jardueraren berri ematen du, eta kideei aukera ematen die albisteak, taldeak, partidak eta egutegiak kontsultatzeko, jardueretan izena emateko, ordaintzeko eta oharrak jasotzeko. <b>Gunea erabiltzeak baldintza hauek onartzea dakar.</b> Ados ez bazaude, ez zenuke erabili behar.</p>
<p>Izen-emateek eta erosketek baldintza bereziak izan ditzakete. Berretsi aurretik erakusten dira, eta arautzen duten horretan hauen gainetik daude.</p>
<h2>3. Erabiltzaile-kontuak</h2>
<p>Zerbitzu batzuek kontu bat behar dute. Kontua sortzen duenak egiazko datuak emateko eta eguneratuta edukitzeko konpromisoa hartzen du. <b>Pasahitza pertsonala eta besterenezina da.</b> Beste norbaitek ezagutzen duela uste baduzu, aldatu eta jakinarazi hona: {{clubMail}}.</p>
<p><b>Hamalau urtetik beherakoek aitaren, amaren edo legezko tutorearen baimena behar dute</b> kontu bat izateko. Adingabe baten izen-emateak eta ordainketak haren legezko ordezkariari dagozkio.</p>
<h2>4. Erabilera-arauak</h2>
<p>Gunea erabiltzen duenak legea, fede ona eta kirolaren berezko errespetua gorde behar ditu. Bereziki, <b>ez da zilegi</b>:</p>
<ul>
  <li>Legez kanpoko eduki, eduki bortitz, baztertzaile edo iraingarririk edo jazarpena dakarrenik argitaratzea.</li>
  <li>Beste pertsona batzuen irudiak edo datuak, batez ere adingabeenak, beharrezko baimenik gabe zabaltzea.</li>
  <li>Beste norbaiten itxurak egitea, edo kontuetara edo gune mugatuetara baimenik gabe sartzea.</li>
  <li>Eskatu gabeko publizitatea bidaltzea edo beste erabiltzaileen datuak biltzea.</li>
  <li>Programa kaltegarriak sartzea edo Gunearen funtzionamendua oztopatzea.</li>
</ul>
<p>{{clubName}} elkarteak arau hauek betetzen ez dituzten edukiak kendu eta kontuak eten ditzake.</p>
<h2>5. Erabiltzaileen edukiak</h2>
<p><b>Erabiltzaile bakoitza da argitaratzen dituen testu, argazki eta bideoen erantzule</b>, eta horretarako eskubidea duela bermatzen du. Haien gaineko eskubideak gordetzen ditu, eta titularrari baimena ematen dio, doan eta esklusibotasunik gabe, Gunean eta klubak sare sozialetan dituen profiletan erakusteko, argitaratuta dauden bitartean.</p>
<p>Eduki batek zure eskubideak urratzen baditu, idatzi hona: {{clubMail}}. Adierazi non dagoen eta zergatik kendu behar den.</p>
<h2>6. Izen-emateak eta ordainketak</h2>
<p>Prezioa, zergak, epeak eta ordainketa-moduak izen-emate edo erosketa bakoitza berretsi aurretik adierazten dira. Izen-emate bat klubak baliozkotu zain gera daiteke. Bajek eta itzulketek jarduera bakoitzaren baldintza bereziak dituzte, legeak kontsumitzaileei aitortzen dizkien eskubideei kalterik egin gabe.</p>
<h2>7. Jabetza intelektuala eta industriala</h2>
<p>Guneko armarriak, markak, testuak, irudiak eta programak titularrarenak edo beste batzuenak dira. <b>Ezin dira baimenik gabe erreproduzitu, banatu edo eraldatu</b>, legeak baimentzen duen kasuetan izan ezik. Orri publikoetarako estekak parteka daitezke.</p>
<h2>8. Erantzukizuna eta estekak</h2>
<p>Titularra Gunea erabilgarri egon dadin eta informazioa zehatza izan dadin saiatzen da, baina ezin du bermatu etenik edo akatsik izango ez denik. Ordutegiak, emaitzak eta sailkapenak argigarriak dira: lehiaketa bakoitzaren antolatzaileak argitaratzen dituenek balio dute.</p>
<p>Titularrak ez ditu estekatutako beste webguneak kontrolatzen, eta esteka kenduko du legez kanpoko eduki batera daramala benetan jakin bezain laster. Aurreko ezerk ez du mugatzen legeak baztertzen uzten ez duen erantzukizuna.</p>
<h2>9. Datu pertsonalak eta cookieak</h2>
<p>Zure datuen tratamendua <a href="{{privacy}}">pribatutasun-politikan</a> azaltzen da, eta cookieen erabilera, <a href="{{cookies}}">cookie-politikan</a>.</p>
<h2>10. Aldaketak, aplikatu beharreko legea eta jurisdikzioa</h2>
<p>Titularrak baldintza hauek eguneratu ditzake. Aldaketek argitaratzen direnetik balio dute, eta ez diete eragiten lehendik berretsitako izen-emateei eta erosketei.</p>
<p><b>Baldintza hauek Espainiako legearen mende daude.</b> Gatazkak legearen arabera dagozkien epaitegi eta auzitegien esku utziko dira; kontsumitzailea bazara, zure bizilekukoetara jo dezakezu.</p>
`,
    },
    privacy: {
      heading: 'Pribatutasun-politika',
      html: `
<p>Politika honek azaltzen du nola tratatzen dituen {{clubName}} elkarteak webgune hau eta haren aplikazio mugikorra erabiltzen dituztenen datu pertsonalak, (EB) 2016/679 Erregelamenduaren (DBEO) eta Datu pertsonalak babesteari eta eskubide digitalak bermatzeari buruzko abenduaren 5eko 3/2018 Lege Organikoaren arabera.</p>
<h2>1. Tratamenduaren arduraduna</h2>
{{owner}}
<h2>2. Zer datu tratatzen ditugun</h2>
<p>Zuk edo zure legezko ordezkariak ematen dizkiguzuen datuak eta klubean duzun jarduerak sortzen dituenak tratatzen ditugu. Erabiltzen dituzun zerbitzuen arabera, hauek izan daitezke:</p>
<ul>
  <li>Identifikazio- eta harreman-datuak, hala nola izena, jaiotze-data, nortasun-agiria, argazkia, helbidea, telefonoa eta helbide elektronikoa.</li>
  <li>Kirol-datuak, hala nola taldea, deialdiak, asistentzia eta emaitzak.</li>
  <li>Zure izen-emateen erantzunak eta agiriak.</li>
  <li>Banku- eta fakturazio-datuak.</li>
  <li>Osasun-datuak, lesio bat erregistratzen denean edo izen-emate batek eskatzen dituenean.</li>
  <li>Zure argitalpenak, iruzkinak eta mezuak, eta zure konexioaren datu teknikoak.</li>
</ul>
<p>Inprimaki bakoitzak adierazten du zein datu diren nahitaezkoak; haiek gabe ezin dugu eskaera artatu.</p>
<h2>3. Zertarako eta zer oinarri juridikorekin</h2>
<ul>
  <li>Zure kontua, izen-emateak, taldeetako parte-hartzea, kobrantzak eta jarduerari buruzko oharrak kudeatzeko: klubarekin duzun harremana gauzatzea (DBEOren 6.1.b artikulua).</li>
  <li>Kontabilitate-, zerga- eta kirol-betebeharrak betetzeko: legezko betebeharra (6.1.c artikulua).</li>
  <li>Zure galderei erantzuteko, zure irudia argitaratzeko eta merkataritza-komunikazioak bidaltzeko: zure baimena (6.1.a artikulua).</li>
  <li>Lesioen jarraipena egiteko eta beste osasun-datu batzuk tratatzeko: zure baimen esplizitua (9.2.a artikulua).</li>
  <li>Zerbitzuaren segurtasuna zaintzeko eta gehiegikeriak saihesteko: gure interes legitimoa (6.1.f artikulua).</li>
</ul>
<p>Ez dugu zuri eragiten dizun erabakirik hartzen tratamendu automatizatuan soilik oinarrituta.</p>
<h2>4. Adingabeak</h2>
<p>Tratamendu bat baimenean oinarritzen denean, hamalau urtetik beherakoena aitak, amak edo legezko tutoreak eman behar du, eta haien eskubideak ere egikari ditzake haien izenean.</p>
<h2>5. Zenbat denboraz gordetzen ditugun</h2>
<p>Datuak klubarekin duzun harremanak irauten duen bitartean edo baimena kendu arte gordetzen ditugu. Gero blokeatuta geratzen dira legezko erantzukizunak eska daitezkeen epeetan, eta horiek igarota ezabatu egiten dira.</p>
<h2>6. Nork jaso ditzakeen</h2>
<p>Ez ditugu zure datuak saltzen. Beharrezkoa denean bakarrik jakinarazten dizkiegu hauei:</p>
<ul>
  <li>Federazioei, lehiaketen antolatzaileei eta aseguru-etxeei, lizentziak eta aseguruak izapidetzeko.</li>
  <li>Bankuei eta ordainketa-hornitzaileei, kobrantzak kudeatzeko.</li>
  <li>Administrazio publikoei eta auzitegiei, legeak eskatzen duenean.</li>
  <li>Gure kontura tratatzen dituzten hornitzaileei, hala nola ostatatze-zerbitzukoei eta oharrak bidaltzen dituztenei.</li>
</ul>
<p>Guneko orri irekietan argitaratzen dena edozein bisitarik ikus dezake. Hornitzaile batek datuak Europako Esparru Ekonomikotik kanpo tratatzen baditu, DBEOren V. kapituluak eskatzen dituen bermeekin egingo du.</p>
<h2>7. Zure eskubideak</h2>
<p>Zure datuak ikusi, zuzendu eta ezaba ditzakezu, haien tratamenduaren aurka egin, hura mugatu eta datuen eramangarritasuna eska dezakezu. Baimena ere edozein unetan ken dezakezu, horrek aurreko tratamenduaren zilegitasunari eragin gabe.</p>
<p>Eskubide hauek egikaritzeko, idatzi hona: {{clubMail}} edo {{clubAddress}}. Doakoa da, eta hilabeteko epean erantzungo dizugu. Ados ez bazaude, Datuak Babesteko Espainiako Agentzian erreklamazioa jar dezakezu.</p>
<h2>8. Segurtasuna, cookieak eta aldaketak</h2>
<p>Arriskuari egokitutako neurri teknikoak eta antolakuntzakoak aplikatzen ditugu zure datuak babesteko. Cookieen erabilera <a href="{{cookies}}">cookie-politikan</a> azaltzen da. Politika hau aldatzen bada, bertsio berria hemen argitaratuko dugu.</p>
`,
    },
    cookies: {
      heading: 'Cookie-politika',
      html: `
<h2>COOKIEEI BURUZKO INFORMAZIOA</h2>
<p>Cookieak eta antzeko beste teknika batzuk, hala nola objektu lokal partekatuak, flash cookieak edo pixelak, tresnak dira: haiekin web-zerbitzariek bisitariei buruzko informazioa gorde eta berreskuratzen dute, eta guneak behar bezala funtzionatzea lortzen dute.</p>
<p>Haiei esker, zerbitzariak erabiltzailearen datu batzuk gogora ditzake, hala nola bistaratze-hobespenak, izena eta pasahitza edo interesatzen zaizkion produktuak.</p>
<h2>ARAUDIAK ERAGINDAKO COOKIEAK ETA SALBUETSITAKOAK</h2>
<p>Informazioaren gizartearen zerbitzuei eta merkataritza elektronikoari buruzko 34/2002 Legeak, 13/2012 Errege Dekretuak aldatuak, erabiltzailearen berariazko baimena eskatzen du ezinbestekoak ez diren cookieak darabiltzaten orrietan nabigatu aurretik.</p>
<p>Europar Batasuneko zuzentarauaren arabera, analitika-, publizitate- eta afiliazio-cookieek baimen informatua behar dute. Salbuetsita daude cookie teknikoak eta erabiltzaileak eskatutako zerbitzu bat emateko behar direnak.</p>
<h2>WEBGUNE HONETAN ERABILTZEN DIREN COOKIE MOTAK</h2>
<h3>HELBURUAREN ARABERA</h3>
<ul>
  <li><b>Cookie teknikoak eta funtzionalak:</b> gunean nabigatzeko eta haren aukerak eta zerbitzuak erabiltzeko.</li>
  <li><b>Cookie analitikoak:</b> gunea nola erabiltzen den neurtu eta aztertzeko, hura hobetzeko asmoz.</li>
</ul>
<h3>JABETZAREN ARABERA</h3>
<ul>
  <li><b>Cookie propioak:</b> gunearen editoreak kudeatutako ekipo edo domeinu batetik bidaltzen dira.</li>
  <li><b>Hirugarrenen cookieak:</b> beste erakunde baten ekipo edo domeinu batetik bidaltzen dira, eta hark tratatzen ditu lortutako datuak.</li>
</ul>
<h3>GORDETZEKO EPEAREN ARABERA</h3>
<ul>
  <li><b>Saio-cookieak:</b> erabiltzaileak gunea bisitatzen duen bitartean bakarrik gordetzen dituzte datuak.</li>
  <li><b>Cookie iraunkorrak:</b> gailuan geratzen dira arduradunak finkatutako epean, minutu batzuetatik zenbait urtera.</li>
</ul>
<h2>DATU PERTSONALEN TRATAMENDUA</h2>
<p>{{operatorName}} da interesdunaren datu pertsonalen tratamenduaren arduraduna, eta 2016ko apirilaren 27ko (EB) 2016/679 Erregelamenduaren (DBEO) arabera tratatuko ditu.</p>
<p><b>Tratamenduaren helburuak:</b> orri honetako taulan cookie bakoitzerako adierazitakoak.</p>
<p><b>Oinarri juridikoa:</b> interesdunaren baimena (DBEOren 6.1 artikulua).</p>
<p><b>Gordetzeko epea:</b> taulan cookie bakoitzerako adierazitakoa.</p>
<p><b>Datuen komunikazioa:</b> ez zaizkie beste batzuei jakinarazten, haien jabetzako cookieen bidez edo legezko betebeharrez izan ezik.</p>
<h3>Interesdunaren eskubideak:</h3>
<p>Baimena edozein unetan kentzeko eskubidea.</p>
<p>Bere datuak ikusi, zuzendu, eraman eta ezabatzeko eskubidea, eta haien tratamendua mugatzekoa edo haren aurka egitekoa.</p>
<p>Kontrol-agintaritzan (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) erreklamazioa jartzeko eskubidea, tratamendua araudira egokitzen ez dela uste badu.</p>
<h3>Eskubide hauek egikaritzeko harreman-datuak:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Helbide elektronikoa: {{operatorEmail}}</p>
<h2>COOKIEAK</h2>
{{cookieTable}}
<p>Google Analyticsen cookieak desaktibatzeko informazio gehiago:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Googleren pribatutasun-politika</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Google Analytics baztertzea</a></li>
</ul>
<h2>NOLA EZABATU COOKIEAK NABIGATZAILE OHIKOENETAN</h2>
{{browserTable}}
`,
    },
  },
};
