import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'ca',
  owner: ['Titular', 'Nom comercial', 'NIF', 'Domicili social', 'Correu electrònic', "Número d'expedició", "Data d'expedició"],
  cookieColumns: ['NOM', 'TIPUS', 'PROPIETAT', 'FINALITAT', 'TERMINI', 'OBSERVACIONS'],
  cookies: [
    ['_ga', 'Analítica', 'Google Analytics', 'Distingeix els visitants únics. Es crea a la primera visita amb un navegador; les visites següents amb aquest navegador compten com del mateix usuari.', '2 anys', 'Persistent'],
    ['_gat', 'Analítica', 'Google Analytics', 'Limita la freqüència de les sol·licituds de recollida de dades als llocs amb molt de trànsit.', '10 minuts', 'Sessió'],
    ['_gid', 'Analítica', 'Google Analytics', 'Distingeix els usuaris.', '24 hores', 'Sessió'],
    ['cookies_acceptance', 'Tècnica', 'Pròpia', "Recorda que l'usuari ha acceptat la política de galetes.", '365 dies', ''],
    ['lang', 'Tècnica', 'Pròpia', "Conserva l'idioma en què navega l'usuari.", '24 hores', 'Sessió'],
    ['language', 'Tècnica', 'Pròpia', "Indica al servidor l'idioma triat, perquè les pàgines arribin ja en aquest idioma.", '365 dies', 'Persistent'],
    ['personalization_id', 'Social', 'Twitter', "La fa servir el complement de Twitter per recollir informació sobre els usuaris d'aquest servei.", '2 anys', 'Persistent'],
    ['pd', 'Social', 'Facebook', "La fa servir el complement de Facebook perquè l'usuari pugui compartir continguts en aquesta xarxa.", '2 anys', 'Persistent'],
  ],
  browsers: ['Chrome', 'Internet Explorer. Versió 11', 'Firefox. Versió 65.0.1', 'Safari. Versió 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: "Condicions d'ús i avís legal",
      html: `
<h2>1. Qui és el titular</h2>
<p>En compliment de l'article 10 de la Llei 34/2002, d'11 de juliol, de serveis de la societat de la informació i de comerç electrònic, aquestes són les dades del titular d'aquest lloc web i de la seva aplicació mòbil (d'ara endavant, el «Lloc»):</p>
{{owner}}
<h2>2. Objecte i acceptació</h2>
<p>El Lloc informa sobre l'activitat esportiva del club i permet als seus membres consultar notícies, equips, partits i calendaris, inscriure's en activitats, fer pagaments i rebre avisos. <b>Fer servir el Lloc suposa acceptar aquestes condicions.</b> Si no hi estàs d'acord, no l'has de fer servir.</p>
<p>Les inscripcions i les compres poden tenir condicions particulars, que es mostren abans de confirmar-les i prevalen sobre aquestes en el que regulin.</p>
<h2>3. Comptes d'usuari</h2>
<p>Alguns serveis requereixen un compte. Qui el crea es compromet a facilitar dades certes i a mantenir-les al dia. <b>La contrasenya és personal i intransferible.</b> Si sospites que algú altre la coneix, canvia-la i comunica-ho a {{clubMail}}.</p>
<p><b>Els menors de catorze anys necessiten el consentiment del pare, la mare o el tutor legal</b> per tenir un compte. Les inscripcions i els pagaments d'un menor d'edat corresponen al seu representant legal.</p>
<h2>4. Normes d'ús</h2>
<p>Qui fa servir el Lloc s'obliga a fer-ho conforme a la llei, la bona fe i el respecte propi de l'esport. En particular, <b>no està permès</b>:</p>
<ul>
  <li>Publicar continguts il·lícits, violents, discriminatoris, ofensius o que suposin assetjament.</li>
  <li>Difondre imatges o dades d'altres persones, especialment de menors, sense l'autorització necessària.</li>
  <li>Suplantar una altra persona o accedir a comptes o zones restringides sense permís.</li>
  <li>Enviar publicitat no sol·licitada o recopilar les dades d'altres usuaris.</li>
  <li>Introduir programes nocius o entorpir el funcionament del Lloc.</li>
</ul>
<p>{{clubName}} pot retirar els continguts i suspendre els comptes que incompleixin aquestes normes.</p>
<h2>5. Continguts dels usuaris</h2>
<p><b>Cada usuari respon dels textos, les fotografies i els vídeos que publica</b> i garanteix que té dret a fer-ho. En conserva els drets i autoritza el titular, de manera gratuïta i no exclusiva, a mostrar-los al Lloc i als perfils del club a les xarxes socials mentre continuïn publicats.</p>
<p>Si un contingut vulnera els teus drets, escriu a {{clubMail}} i indica on és i per què s'ha de retirar.</p>
<h2>6. Inscripcions i pagaments</h2>
<p>El preu, els impostos, els terminis i les formes de pagament s'indiquen abans de confirmar cada inscripció o compra. Una sol·licitud d'inscripció pot quedar pendent que el club la validi. Les baixes i les devolucions es regeixen per les condicions particulars de cada activitat, sense perjudici dels drets que la llei reconeix als consumidors.</p>
<h2>7. Propietat intel·lectual i industrial</h2>
<p>Els escuts, les marques, els textos, les imatges i els programes del Lloc pertanyen al titular o a tercers. <b>No es poden reproduir, distribuir ni transformar sense autorització</b>, excepte en els casos que permet la llei. Sí que es poden compartir enllaços a les pàgines públiques.</p>
<h2>8. Responsabilitat i enllaços</h2>
<p>El titular procura que el Lloc estigui disponible i que la seva informació sigui exacta, però no pot garantir l'absència d'interrupcions o errors. Els horaris, els resultats i les classificacions són informatius: prevalen els que publiqui l'organitzador de cada competició.</p>
<p>El titular no controla els llocs de tercers als quals s'enllaça, i retirarà l'enllaç tan aviat com tingui coneixement efectiu que porta a un contingut il·lícit. Res de l'anterior limita la responsabilitat que la llei no permet excloure.</p>
<h2>9. Dades personals i galetes</h2>
<p>El tractament de les teves dades s'explica a la <a href="{{privacy}}">política de privacitat</a>, i l'ús de galetes, a la <a href="{{cookies}}">política de galetes</a>.</p>
<h2>10. Canvis, llei aplicable i jurisdicció</h2>
<p>El titular pot actualitzar aquestes condicions. Els canvis regeixen des de la seva publicació i no afecten les inscripcions ni les compres ja confirmades.</p>
<p><b>Aquestes condicions es regeixen per la llei espanyola.</b> Les controvèrsies se sotmetran als jutjats i tribunals que corresponguin segons la llei; si ets consumidor, pots acudir als del teu domicili.</p>
`,
    },
    privacy: {
      heading: 'Política de privacitat',
      html: `
<p>Aquesta política explica com tracta {{clubName}} les dades personals de qui fa servir aquest lloc web i la seva aplicació mòbil, d'acord amb el Reglament (UE) 2016/679 (RGPD) i la Llei orgànica 3/2018, de 5 de desembre, de protecció de dades personals i garantia dels drets digitals.</p>
<h2>1. Responsable del tractament</h2>
{{owner}}
<h2>2. Quines dades tractem</h2>
<p>Tractem les dades que ens facilites tu o el teu representant legal i les que genera la teva activitat al club. Segons els serveis que facis servir, poden ser:</p>
<ul>
  <li>Dades d'identificació i contacte, com el nom, la data de naixement, el document d'identitat, la fotografia, l'adreça, el telèfon i el correu electrònic.</li>
  <li>Dades esportives, com l'equip, les convocatòries, l'assistència i els resultats.</li>
  <li>Les respostes i els documents de les teves inscripcions.</li>
  <li>Dades bancàries i de facturació.</li>
  <li>Dades de salut, quan es registra una lesió o una inscripció les demana.</li>
  <li>Les teves publicacions, comentaris i missatges, i les dades tècniques de la teva connexió.</li>
</ul>
<p>Cada formulari indica quines dades són obligatòries; sense elles no podem atendre la sol·licitud.</p>
<h2>3. Per a què i amb quina base jurídica</h2>
<ul>
  <li>Gestionar el teu compte, les inscripcions, la participació als equips, els cobraments i els avisos sobre l'activitat: l'execució de la teva relació amb el club (article 6.1.b del RGPD).</li>
  <li>Complir les obligacions comptables, fiscals i esportives: una obligació legal (article 6.1.c).</li>
  <li>Respondre les teves consultes, publicar la teva imatge i enviar-te comunicacions comercials: el teu consentiment (article 6.1.a).</li>
  <li>Fer el seguiment de lesions i tractar altres dades de salut: el teu consentiment explícit (article 9.2.a).</li>
  <li>Mantenir la seguretat del servei i prevenir abusos: el nostre interès legítim (article 6.1.f).</li>
</ul>
<p>No prenem decisions que t'afectin basades únicament en un tractament automatitzat.</p>
<h2>4. Menors d'edat</h2>
<p>Quan un tractament es basa en el consentiment, el dels menors de catorze anys l'ha de prestar el pare, la mare o el tutor legal, que també pot exercir els drets en nom seu.</p>
<h2>5. Quant de temps les conservem</h2>
<p>Conservem les dades mentre duri la teva relació amb el club o fins que retiris el consentiment. Després queden bloquejades durant els terminis en què es puguin exigir responsabilitats legals i, passats aquests, se suprimeixen.</p>
<h2>6. Qui les pot rebre</h2>
<p>No venem les teves dades. Només les comuniquem, quan cal, a:</p>
<ul>
  <li>Federacions, organitzadors de competicions i asseguradores, per tramitar llicències i assegurances.</li>
  <li>Bancs i proveïdors de pagament, per gestionar els cobraments.</li>
  <li>Administracions públiques i tribunals, quan ho exigeix la llei.</li>
  <li>Proveïdors que les tracten per compte nostre, com els d'allotjament i enviament d'avisos.</li>
</ul>
<p>El que es publica a les pàgines obertes del lloc ho pot veure qualsevol visitant. Si un proveïdor tracta dades fora de l'Espai Econòmic Europeu, ho farà amb les garanties que exigeix el capítol V del RGPD.</p>
<h2>7. Els teus drets</h2>
<p>Pots accedir a les teves dades, rectificar-les, suprimir-les, oposar-te al seu tractament, limitar-lo i demanar-ne la portabilitat. També pots retirar el consentiment en qualsevol moment, sense que això afecti la licitud del tractament anterior.</p>
<p>Per exercir aquests drets, escriu a {{clubMail}} o a {{clubAddress}}. És gratuït i et respondrem en el termini d'un mes. Si no quedes conforme, pots reclamar davant l'Agència Espanyola de Protecció de Dades.</p>
<h2>8. Seguretat, galetes i canvis</h2>
<p>Apliquem mesures tècniques i organitzatives adequades al risc per protegir les teves dades. L'ús de galetes s'explica a la <a href="{{cookies}}">política de galetes</a>. Si aquesta política canvia, en publicarem aquí la nova versió.</p>
`,
    },
    cookies: {
      heading: 'Política de galetes',
      html: `
<h2>INFORMACIÓ SOBRE GALETES</h2>
<p>Les galetes i altres tècniques similars, com els objectes locals compartits, les galetes flash o els píxels, són eines amb què els servidors web emmagatzemen i recuperen informació sobre els visitants i fan que el lloc funcioni correctament.</p>
<p>Gràcies a elles, el servidor pot recordar algunes dades de l'usuari, com les preferències de visualització, el nom i la contrasenya o els productes que li interessen.</p>
<h2>GALETES AFECTADES PER LA NORMATIVA I GALETES EXCEPTUADES</h2>
<p>La Llei 34/2002, de serveis de la societat de la informació i de comerç electrònic (LSSICE), modificada pel Reial decret 13/2012, exigeix el consentiment exprés de l'usuari abans que navegui per pàgines que fan servir galetes prescindibles.</p>
<p>Segons la directiva de la Unió Europea, les galetes d'analítica, de publicitat i d'afiliació requereixen un consentiment informat. En queden exceptuades les de caràcter tècnic i les necessàries per prestar un servei que l'usuari hagi sol·licitat.</p>
<h2>TIPUS DE GALETES QUE FA SERVIR AQUEST LLOC WEB</h2>
<h3>SEGONS LA FINALITAT</h3>
<ul>
  <li><b>Galetes tècniques i funcionals:</b> permeten navegar pel lloc i fer-ne servir les opcions i els serveis.</li>
  <li><b>Galetes analítiques:</b> permeten mesurar i analitzar com es fa servir el lloc per millorar-lo.</li>
</ul>
<h3>SEGONS LA PROPIETAT</h3>
<ul>
  <li><b>Galetes pròpies:</b> s'envien des d'un equip o domini gestionat per l'editor del lloc.</li>
  <li><b>Galetes de tercers:</b> s'envien des d'un equip o domini d'una altra entitat, que tracta les dades obtingudes.</li>
</ul>
<h3>SEGONS EL TERMINI DE CONSERVACIÓ</h3>
<ul>
  <li><b>Galetes de sessió:</b> guarden dades només mentre l'usuari visita el lloc.</li>
  <li><b>Galetes persistents:</b> es queden al dispositiu durant el termini que fixa el responsable, des d'uns minuts fins a uns quants anys.</li>
</ul>
<h2>TRACTAMENT DE DADES PERSONALS</h2>
<p>{{operatorName}} és el responsable del tractament de les dades personals de l'interessat, que es tractaran d'acord amb el Reglament (UE) 2016/679, de 27 d'abril de 2016 (RGPD).</p>
<p><b>Finalitats del tractament:</b> les que s'indiquen per a cada galeta a la taula d'aquesta pàgina.</p>
<p><b>Base jurídica:</b> el consentiment de l'interessat (article 6.1 del RGPD).</p>
<p><b>Termini de conservació:</b> el que s'indica per a cada galeta a la taula.</p>
<p><b>Comunicació de les dades:</b> no es comuniquen a tercers, excepte a través de les galetes de la seva propietat o per obligació legal.</p>
<h3>Drets de l'interessat:</h3>
<p>Dret a retirar el consentiment en qualsevol moment.</p>
<p>Dret d'accés, rectificació, portabilitat i supressió de les seves dades, i de limitació o oposició al seu tractament.</p>
<p>Dret a presentar una reclamació davant l'autoritat de control (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) si considera que el tractament no s'ajusta a la normativa.</p>
<h3>Dades de contacte per exercir aquests drets:</h3>
<p>{{operatorName}}, {{operatorAddress}}. Correu electrònic: {{operatorEmail}}</p>
<h2>GALETES</h2>
{{cookieTable}}
<p>Més informació per desactivar les galetes de Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Política de privacitat de Google</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Exclusió de Google Analytics</a></li>
</ul>
<h2>COM ELIMINAR LES GALETES DELS NAVEGADORS MÉS COMUNS</h2>
{{browserTable}}
`,
    },
  },
};
