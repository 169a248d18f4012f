import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'nb',
  owner: ['Eier', 'Firmanavn', 'Organisasjonsnummer', 'Adresse', 'E-post', 'Utstedelsesnummer', 'Utstedelsesdato'],
  cookieColumns: ['NAVN', 'TYPE', 'EIER', 'FORMÅL', 'VARIGHET', 'MERKNADER'],
  cookies: [
    ['_ga', 'Analyse', 'Google Analytics', 'Skiller unike besøkende fra hverandre. Lages ved første besøk med en nettleser; senere besøk med samme nettleser regnes som samme bruker.', '2 år', 'Varig'],
    ['_gat', 'Analyse', 'Google Analytics', 'Begrenser hvor ofte data samles inn på nettsteder med mye trafikk.', '10 minutter', 'Økt'],
    ['_gid', 'Analyse', 'Google Analytics', 'Skiller brukere fra hverandre.', '24 timer', 'Økt'],
    ['cookies_acceptance', 'Teknisk', 'Egen', 'Husker at brukeren har godtatt erklæringen om informasjonskapsler.', '365 dager', ''],
    ['lang', 'Teknisk', 'Egen', 'Tar vare på språket brukeren leser på.', '24 timer', 'Økt'],
    ['language', 'Teknisk', 'Egen', 'Forteller serveren hvilket språk som er valgt, slik at sidene kommer på det språket.', '365 dager', 'Varig'],
    ['personalization_id', 'Sosialt nettverk', 'Twitter', 'Brukes av tillegget fra Twitter til å samle informasjon om brukerne av tjenesten.', '2 år', 'Varig'],
    ['pd', 'Sosialt nettverk', 'Facebook', 'Brukes av tillegget fra Facebook, slik at brukeren kan dele innhold i nettverket.', '2 år', 'Varig'],
  ],
  browsers: ['Chrome', 'Internet Explorer, versjon 11', 'Firefox, versjon 65.0.1', 'Safari, versjon 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Bruksvilkår og juridisk informasjon',
      html: `
<h2>1. Hvem som eier nettstedet</h2>
<p>Slik loven om elektroniske tjenester krever, er dette opplysningene om eieren av dette nettstedet og mobilappen (heretter «Nettstedet»):</p>
{{owner}}
<h2>2. Formål og godkjenning</h2>
<p>Nettstedet informerer om idretten i klubben. Medlemmene kan lese nyheter, se lag, kamper og kalendere, melde seg på aktiviteter, betale og få varsler. <b>Den som bruker Nettstedet, godtar disse vilkårene.</b> Den som ikke er enig i dem, må ikke bruke det.</p>
<p>Påmeldinger og kjøp kan ha egne vilkår. De vises før bekreftelsen og går foran disse i det de regulerer.</p>
<h2>3. Brukerkontoer</h2>
<p>Noen tjenester krever en konto. Den som oppretter en, forplikter seg til å gi riktige opplysninger og holde dem oppdatert. <b>Passordet er personlig og kan ikke gis videre.</b> Tror du at noen andre kjenner det, bytt det og si fra til {{clubMail}}.</p>
<p><b>Barn som ennå ikke kan samtykke selv, trenger samtykke fra en forelder eller verge</b> for å ha en konto. Påmeldinger og betalinger for mindreårige hører til vergen.</p>
<h2>4. Regler for bruk</h2>
<p>Den som bruker Nettstedet, skal følge loven, handle i god tro og vise idrettslig respekt. Særlig er det <b>forbudt</b>:</p>
<ul>
  <li>Å publisere ulovlig, voldelig, diskriminerende eller krenkende innhold, eller innhold som er trakassering.</li>
  <li>Å spre bilder av eller opplysninger om andre, særlig barn, uten nødvendig tillatelse.</li>
  <li>Å utgi seg for å være en annen eller gå inn på kontoer eller lukkede områder uten tillatelse.</li>
  <li>Å sende uønsket reklame eller samle inn opplysninger om andre brukere.</li>
  <li>Å føre inn skadelige programmer eller hindre driften av Nettstedet.</li>
</ul>
<p>{{clubName}} kan fjerne innhold og stenge kontoer som bryter disse reglene.</p>
<h2>5. Innhold fra brukerne</h2>
<p><b>Hver bruker svarer for tekstene, bildene og videoene som vedkommende publiserer</b>, og går god for å ha rett til det. Brukeren beholder rettighetene sine og lar eieren vise innholdet gratis og uten enerett på Nettstedet og i klubbens profiler i sosiale medier så lenge det er publisert.</p>
<p>Krenker noe innhold rettighetene dine, skriv til {{clubMail}} og fortell hvor det er og hvorfor det bør fjernes.</p>
<h2>6. Påmeldinger og betalinger</h2>
<p>Pris, avgifter, frister og betalingsmåter oppgis før hver påmelding eller hvert kjøp bekreftes. En påmelding kan måtte vente på klubbens godkjenning. Avmeldinger og tilbakebetalinger følger vilkårene for hver aktivitet, uten at det rører ved rettighetene loven gir forbrukere.</p>
<h2>7. Opphavsrett og varemerker</h2>
<p>Klubbmerker, varemerker, tekster, bilder og programmer på Nettstedet tilhører eieren eller andre. <b>De kan ikke kopieres, spres eller endres uten tillatelse</b>, unntatt der loven tillater det. Lenker til de åpne sidene kan deles.</p>
<h2>8. Ansvar og lenker</h2>
<p>Eieren arbeider for at Nettstedet er tilgjengelig og informasjonen riktig, men kan ikke garantere at det aldri blir avbrudd eller feil. Tider, resultater og tabeller er til informasjon: Det som arrangøren av hver turnering publiserer, gjelder.</p>
<p>Eieren har ikke kontroll over andres nettsteder som det lenkes til, og fjerner en lenke så snart det er kjent at den fører til ulovlig innhold. Ingenting her begrenser et ansvar som loven ikke lar noen fraskrive seg.</p>
<h2>9. Personopplysninger og informasjonskapsler</h2>
<p>Hvordan opplysningene dine behandles, står i <a href="{{privacy}}">personvernerklæringen</a>, og bruken av informasjonskapsler i <a href="{{cookies}}">erklæringen om informasjonskapsler</a>.</p>
<h2>10. Endringer, lov og domstol</h2>
<p>Eieren kan oppdatere vilkårene. Endringer gjelder fra de publiseres og rører ikke ved påmeldinger eller kjøp som alt er bekreftet.</p>
<p><b>Vilkårene følger loven i landet der eieren holder til.</b> Tvister hører under domstolene som loven peker ut; forbrukere kan henvende seg til domstolen der de bor.</p>
`,
    },
    privacy: {
      heading: 'Personvernerklæring',
      html: `
<p>Denne erklæringen forteller hvordan {{clubName}} behandler personopplysninger om dem som bruker nettstedet og mobilappen, i samsvar med forordning (EU) 2016/679 (GDPR) og den nasjonale personvernloven.</p>
<h2>1. Behandlingsansvarlig</h2>
{{owner}}
<h2>2. Hvilke opplysninger vi behandler</h2>
<p>Vi behandler opplysningene som du eller vergen din gir oss, og dem som oppstår gjennom aktiviteten din i klubben. Alt etter hvilke tjenester du bruker, kan det være:</p>
<ul>
  <li>Identitets- og kontaktopplysninger, som navn, fødselsdato, legitimasjon, bilde, adresse, telefon og e-post.</li>
  <li>Idrettsopplysninger, som lag, uttak, oppmøte og resultater.</li>
  <li>Svarene og dokumentene i påmeldingene dine.</li>
  <li>Bank- og faktureringsopplysninger.</li>
  <li>Helseopplysninger, når en skade registreres eller en påmelding spør om dem.</li>
  <li>Innleggene, kommentarene og meldingene dine, og tekniske opplysninger om tilkoblingen din.</li>
</ul>
<p>Hvert skjema sier hvilke opplysninger som er obligatoriske; uten dem kan vi ikke behandle saken.</p>
<h2>3. Hvorfor, og på hvilket rettslig grunnlag</h2>
<ul>
  <li>Håndtere kontoen din, påmeldingene, deltakelsen på lagene, betalinger og varsler om aktiviteten: oppfyllelse av forholdet ditt til klubben (artikkel 6.1 b i GDPR).</li>
  <li>Oppfylle plikter om regnskap, skatt og idrett: en rettslig plikt (artikkel 6.1 c).</li>
  <li>Svare på spørsmålene dine, publisere bilder av deg og sende deg reklame: samtykket ditt (artikkel 6.1 a).</li>
  <li>Følge opp skader og behandle andre helseopplysninger: det uttrykkelige samtykket ditt (artikkel 9.2 a).</li>
  <li>Holde tjenesten trygg og forebygge misbruk: vår berettigede interesse (artikkel 6.1 f).</li>
</ul>
<p>Vi tar ingen avgjørelser om deg som bare bygger på automatisert behandling.</p>
<h2>4. Mindreårige</h2>
<p>Når en behandling bygger på samtykke, er det en forelder eller verge som gir det for barn som ennå ikke kan det selv, og som også kan bruke rettighetene deres på deres vegne.</p>
<h2>5. Hvor lenge vi tar vare på dem</h2>
<p>Vi tar vare på opplysningene så lenge forholdet ditt til klubben varer, eller til du trekker samtykket. Deretter sperres de så lenge noen kan kreve rettslig ansvar, og så slettes de.</p>
<h2>6. Hvem som kan få dem</h2>
<p>Vi selger ikke opplysningene dine. Vi gir dem bare videre når det trengs, til:</p>
<ul>
  <li>Forbund, turneringsarrangører og forsikringsselskaper, for lisenser og forsikringer.</li>
  <li>Banker og betalingstjenester, for å ta imot betalinger.</li>
  <li>Myndigheter og domstoler, når loven krever det.</li>
  <li>Leverandører som behandler dem for oss, for eksempel for drift og utsending av varsler.</li>
</ul>
<p>Det som publiseres på de åpne sidene, kan alle besøkende se. Behandler en leverandør opplysninger utenfor Det europeiske økonomiske samarbeidsområdet, skjer det med garantiene som kapittel V i GDPR krever.</p>
<h2>7. Rettighetene dine</h2>
<p>Du kan få innsyn i opplysningene dine, få dem rettet eller slettet, protestere mot behandlingen, begrense den og be om å få dem overført. Du kan også trekke samtykket når som helst, uten at det gjør tidligere behandling ulovlig.</p>
<p>Skriv til {{clubMail}} eller {{clubAddress}} for å bruke rettighetene dine. Det er gratis, og vi svarer innen en måned. Er du ikke fornøyd, kan du klage til datatilsynet.</p>
<h2>8. Sikkerhet, informasjonskapsler og endringer</h2>
<p>Vi beskytter opplysningene dine med tekniske og organisatoriske tiltak som passer til risikoen. Bruken av informasjonskapsler står i <a href="{{cookies}}">erklæringen om informasjonskapsler</a>. Endres erklæringen, publiserer vi den nye versjonen her.</p>
`,
    },
    cookies: {
      heading: 'Erklæring om informasjonskapsler',
      html: `
<h2>OM INFORMASJONSKAPSLER</h2>
<p>Informasjonskapsler og lignende teknikker, som lokale delte objekter, flash-kapsler og piksler, er verktøy som nettservere bruker til å lagre og hente informasjon om de besøkende og få nettstedet til å virke som det skal.</p>
<p>Med dem kan serveren huske noen opplysninger om brukeren, som visningsvalg, navn og passord eller produkter av interesse.</p>
<h2>KAPSLER SOM KREVER SAMTYKKE, OG KAPSLER SOM ER UNNTATT</h2>
<p>Loven krever uttrykkelig samtykke fra brukeren før vedkommende besøker sider med kapsler som ikke er nødvendige.</p>
<p>Etter Den europeiske unions direktiv krever kapsler for analyse, reklame og partnerprogrammer et informert samtykke. Unntatt er tekniske kapsler og dem som trengs for en tjeneste brukeren har bedt om.</p>
<h2>TYPER KAPSLER PÅ DETTE NETTSTEDET</h2>
<h3>ETTER FORMÅL</h3>
<ul>
  <li><b>Tekniske og funksjonelle kapsler:</b> De gjør det mulig å bruke nettstedet med dets valg og tjenester.</li>
  <li><b>Analysekapsler:</b> De måler hvordan nettstedet brukes, for å gjøre det bedre.</li>
</ul>
<h3>ETTER EIER</h3>
<ul>
  <li><b>Egne kapsler:</b> De sendes fra en datamaskin eller et domene som nettstedets utgiver styrer.</li>
  <li><b>Andres kapsler:</b> De sendes fra en datamaskin eller et domene hos en annen, som behandler opplysningene.</li>
</ul>
<h3>ETTER LAGRINGSTID</h3>
<ul>
  <li><b>Øktkapsler:</b> De lagrer opplysninger bare mens brukeren besøker nettstedet.</li>
  <li><b>Varige kapsler:</b> De ligger på enheten så lenge den ansvarlige har fastsatt, fra noen minutter til flere år.</li>
</ul>
<h2>BEHANDLING AV PERSONOPPLYSNINGER</h2>
<p>{{operatorName}} er ansvarlig for behandlingen av brukerens personopplysninger, i samsvar med forordning (EU) 2016/679 av 27. april 2016 (GDPR).</p>
<p><b>Formål:</b> dem som er oppgitt for hver kapsel i tabellen på denne siden.</p>
<p><b>Rettslig grunnlag:</b> brukerens samtykke (artikkel 6.1 i GDPR).</p>
<p><b>Lagringstid:</b> den som er oppgitt for hver kapsel i tabellen.</p>
<p><b>Utlevering:</b> Opplysningene gis ikke til andre, unntatt gjennom deres egne kapsler eller når loven krever det.</p>
<h3>Brukerens rettigheter:</h3>
<p>Å trekke samtykket når som helst.</p>
<p>Å få innsyn i, rette, overføre og slette opplysningene sine, og å begrense eller protestere mot behandlingen.</p>
<p>Å klage til tilsynsmyndigheten (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) hvis behandlingen ser ut til å bryte reglene.</p>
<h3>Kontakt for å bruke disse rettighetene:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-post: {{operatorEmail}}</p>
<h2>INFORMASJONSKAPSLER</h2>
{{cookieTable}}
<p>Mer om å slå av kapslene til Google Analytics:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Googles personvernerklæring</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Velge bort Google Analytics</a></li>
</ul>
<h2>SLIK SLETTER DU KAPSLER I DE VANLIGSTE NETTLESERNE</h2>
{{browserTable}}
`,
    },
  },
};
