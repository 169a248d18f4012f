import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'nn',
  owner: ['Eigar', 'Firmanamn', 'Organisasjonsnummer', 'Adresse', 'E-post', 'Utferdingsnummer', 'Utferdingsdato'],
  cookieColumns: ['NAMN', 'TYPE', 'EIGAR', 'FØREMÅL', 'TID', 'MERKNADER'],
  cookies: [
    ['_ga', 'Analyse', 'Google Analytics', 'Skil unike besøkjande frå kvarandre. Blir laga ved første besøk med ein nettlesar; seinare besøk med same nettlesar tel som same brukar.', '2 år', 'Varig'],
    ['_gat', 'Analyse', 'Google Analytics', 'Avgrensar kor ofte data blir samla inn på nettstader med mykje trafikk.', '10 minutt', 'Økt'],
    ['_gid', 'Analyse', 'Google Analytics', 'Skil brukarar frå kvarandre.', '24 timar', 'Økt'],
    ['cookies_acceptance', 'Teknisk', 'Eigen', 'Hugsar at brukaren har godteke retningslinjene for informasjonskapslar.', '365 dagar', ''],
    ['lang', 'Teknisk', 'Eigen', 'Tek vare på språket brukaren les på.', '24 timar', 'Økt'],
    ['language', 'Teknisk', 'Eigen', 'Fortel tenaren kva språk som er valt, slik at sidene kjem på det språket.', '365 dagar', 'Varig'],
    ['personalization_id', 'Sosialt nettverk', 'Twitter', 'Blir brukt av tillegget frå Twitter til å samle informasjon om brukarane av tenesta.', '2 år', 'Varig'],
    ['pd', 'Sosialt nettverk', 'Facebook', 'Blir brukt av tillegget frå Facebook, slik at brukaren kan dele innhald i nettverket.', '2 år', 'Varig'],
  ],
  browsers: ['Chrome', 'Internet Explorer, versjon 11', 'Firefox, versjon 65.0.1', 'Safari, versjon 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Bruksvilkår og juridisk informasjon',
      html: `
<h2>1. Kven som eig nettstaden</h2>
<p>Slik lova om elektroniske tenester krev, er dette opplysningane om eigaren av denne nettstaden og mobilappen (heretter «Nettstaden»):</p>
{{owner}}
<h2>2. Føremål og godkjenning</h2>
<p>Nettstaden informerer om idretten i klubben. Medlemmene kan lese nyhende, sjå lag, kampar og kalendrar, melde seg på aktivitetar, betale og få varsel. <b>Den som bruker Nettstaden, godtek desse vilkåra.</b> Den som ikkje er einig, må ikkje bruke han.</p>
<p>Påmeldingar og kjøp kan ha eigne vilkår. Dei blir viste før stadfestinga og går føre desse i det dei regulerer.</p>
<h2>3. Brukarkontoar</h2>
<p>Nokre tenester krev ein konto. Den som opprettar ein, pliktar å gi rette opplysningar og halde dei oppdaterte. <b>Passordet er personleg og kan ikkje givast vidare.</b> Trur du at nokon andre kjenner det, så byt det og meld frå til {{clubMail}}.</p>
<p><b>Barn som enno ikkje kan samtykkje sjølve, treng samtykke frå ein forelder eller verje</b> for å ha ein konto. Påmeldingar og betalingar for mindreårige høyrer til verja.</p>
<h2>4. Reglar for bruk</h2>
<p>Den som bruker Nettstaden, skal følgje lova, handle i god tru og vise idrettsleg respekt. Særleg er det <b>forbode</b>:</p>
<ul>
  <li>Å publisere ulovleg, valdeleg, diskriminerande eller krenkjande innhald, eller innhald som er trakassering.</li>
  <li>Å spreie bilete av eller opplysningar om andre, særleg barn, utan naudsynt løyve.</li>
  <li>Å gi seg ut for å vere ein annan eller gå inn på kontoar eller lukka område utan løyve.</li>
  <li>Å sende uønskt reklame eller samle inn opplysningar om andre brukarar.</li>
  <li>Å føre inn skadelege program eller hindre drifta av Nettstaden.</li>
</ul>
<p>{{clubName}} kan fjerne innhald og stengje kontoar som bryt desse reglane.</p>
<h2>5. Innhald frå brukarane</h2>
<p><b>Kvar brukar svarar for tekstane, bileta og videoane han publiserer</b>, og går god for at han har rett til det. Brukaren held på rettane sine og lèt eigaren vise innhaldet gratis og utan einerett på Nettstaden og i profilane til klubben i sosiale medium så lenge det er publisert.</p>
<p>Krenkjer noko innhald rettane dine, så skriv til {{clubMail}} og fortel kvar det er og kvifor det bør fjernast.</p>
<h2>6. Påmeldingar og betalingar</h2>
<p>Pris, avgifter, fristar og betalingsmåtar blir oppgitt før kvar påmelding eller kvart kjøp blir stadfesta. Ei påmelding kan måtte vente på godkjenning frå klubben. Avmeldingar og tilbakebetalingar følgjer vilkåra for kvar aktivitet, utan at det rører ved rettane lova gir forbrukarar.</p>
<h2>7. Opphavsrett og varemerke</h2>
<p>Klubbmerke, varemerke, tekstar, bilete og program på Nettstaden høyrer til eigaren eller andre. <b>Dei kan ikkje kopierast, spreiast eller endrast utan løyve</b>, anna enn der lova tillèt det. Lenkjer til dei opne sidene kan delast.</p>
<h2>8. Ansvar og lenkjer</h2>
<p>Eigaren arbeider for at Nettstaden er tilgjengeleg og informasjonen rett, men kan ikkje garantere at det aldri blir avbrot eller feil. Tider, resultat og tabellar er til informasjon: Det som arrangøren av kvar turnering publiserer, gjeld.</p>
<p>Eigaren har ikkje kontroll over nettstadene til andre som det er lenkja til, og fjernar ei lenkje så snart det er kjent at ho fører til ulovleg innhald. Ingenting her avgrensar eit ansvar som lova ikkje lèt nokon fråskrive seg.</p>
<h2>9. Personopplysningar og informasjonskapslar</h2>
<p>Korleis opplysningane dine blir handsama, står i <a href="{{privacy}}">personvernerklæringa</a>, og bruken av informasjonskapslar i <a href="{{cookies}}">retningslinjene for informasjonskapslar</a>.</p>
<h2>10. Endringar, lov og domstol</h2>
<p>Eigaren kan oppdatere vilkåra. Endringar gjeld frå dei blir publiserte og rører ikkje ved påmeldingar eller kjøp som alt er stadfesta.</p>
<p><b>Vilkåra følgjer lova i landet der eigaren held til.</b> Tvistar høyrer under domstolane som lova peikar ut; forbrukarar kan vende seg til domstolen der dei bur.</p>
`,
    },
    privacy: {
      heading: 'Personvernerklæring',
      html: `
<p>Denne erklæringa fortel korleis {{clubName}} handsamar personopplysningar om dei som bruker nettstaden og mobilappen, i samsvar med forordning (EU) 2016/679 (GDPR) og den nasjonale personvernlova.</p>
<h2>1. Behandlingsansvarleg</h2>
{{owner}}
<h2>2. Kva opplysningar vi handsamar</h2>
<p>Vi handsamar opplysningane som du eller verja di gir oss, og dei som oppstår gjennom aktiviteten din i klubben. Alt etter kva tenester du bruker, kan det vere:</p>
<ul>
  <li>Identitets- og kontaktopplysningar, som namn, fødselsdato, legitimasjon, bilete, adresse, telefon og e-post.</li>
  <li>Idrettsopplysningar, som lag, uttak, oppmøte og resultat.</li>
  <li>Svara og dokumenta i påmeldingane dine.</li>
  <li>Bank- og faktureringsopplysningar.</li>
  <li>Helseopplysningar, når ein skade blir registrert eller ei påmelding spør om dei.</li>
  <li>Innlegga, kommentarane og meldingane dine, og tekniske opplysningar om tilkoplinga di.</li>
</ul>
<p>Kvart skjema seier kva opplysningar som er obligatoriske; utan dei kan vi ikkje handsame saka.</p>
<h2>3. Kvifor, og på kva rettsleg grunnlag</h2>
<ul>
  <li>Styre kontoen din, påmeldingane, deltakinga på laga, betalingar og varsel om aktiviteten: oppfylling av forholdet ditt til klubben (artikkel 6.1 b i GDPR).</li>
  <li>Oppfylle plikter om rekneskap, skatt og idrett: ei rettsleg plikt (artikkel 6.1 c).</li>
  <li>Svare på spørsmåla dine, publisere bilete av deg og sende deg reklame: samtykket ditt (artikkel 6.1 a).</li>
  <li>Følgje opp skadar og handsame andre helseopplysningar: det uttrykkjelege samtykket ditt (artikkel 9.2 a).</li>
  <li>Halde tenesta trygg og førebyggje misbruk: den rettkomne interessa vår (artikkel 6.1 f).</li>
</ul>
<p>Vi tek ingen avgjerder om deg som berre byggjer på automatisert handsaming.</p>
<h2>4. Mindreårige</h2>
<p>Når ei handsaming byggjer på samtykke, er det ein forelder eller ei verje som gir det for barn som enno ikkje kan det sjølve, og som òg kan bruke rettane deira på deira vegner.</p>
<h2>5. Kor lenge vi tek vare på dei</h2>
<p>Vi tek vare på opplysningane så lenge forholdet ditt til klubben varer, eller til du trekkjer samtykket. Deretter blir dei sperra så lenge nokon kan krevje rettsleg ansvar, og så sletta.</p>
<h2>6. Kven som kan få dei</h2>
<p>Vi sel ikkje opplysningane dine. Vi gir dei berre vidare når det trengst, til:</p>
<ul>
  <li>Forbund, arrangørar av turneringar og forsikringsselskap, for lisensar og forsikringar.</li>
  <li>Bankar og betalingstenester, for å ta imot betalingar.</li>
  <li>Styresmakter og domstolar, når lova krev det.</li>
  <li>Leverandørar som handsamar dei for oss, til dømes for drift og utsending av varsel.</li>
</ul>
<p>Det som blir publisert på dei opne sidene, kan alle besøkjande sjå. Handsamar ein leverandør opplysningar utanfor Det europeiske økonomiske samarbeidsområdet, skjer det med garantiane som kapittel V i GDPR krev.</p>
<h2>7. Rettane dine</h2>
<p>Du kan få innsyn i opplysningane dine, få dei retta eller sletta, protestere mot handsaminga, avgrense henne og be om å få dei overførte. Du kan òg trekkje samtykket når som helst, utan at det gjer tidlegare handsaming ulovleg.</p>
<p>Skriv til {{clubMail}} eller {{clubAddress}} for å bruke rettane dine. Det er gratis, og vi svarar innan ein månad. Er du ikkje nøgd, kan du klage til datatilsynet.</p>
<h2>8. Tryggleik, informasjonskapslar og endringar</h2>
<p>Vi vernar opplysningane dine med tekniske og organisatoriske tiltak som høver til risikoen. Bruken av informasjonskapslar står i <a href="{{cookies}}">retningslinjene for informasjonskapslar</a>. Blir erklæringa endra, publiserer vi den nye versjonen her.</p>
`,
    },
    cookies: {
      heading: 'Retningslinjer for informasjonskapslar',
      html: `
<h2>OM INFORMASJONSKAPSLAR</h2>
<p>Informasjonskapslar og liknande teknikkar, som lokale delte objekt, flash-kapslar og pikslar, er verktøy som nettenarar bruker til å lagre og hente informasjon om dei besøkjande og få nettstaden til å verke som han skal.</p>
<p>Med dei kan tenaren hugse nokre opplysningar om brukaren, som visingsval, namn og passord eller produkt av interesse.</p>
<h2>KAPSLAR SOM KREV SAMTYKKE, OG KAPSLAR SOM ER UNNATEKNE</h2>
<p>Lova krev uttrykkjeleg samtykke frå brukaren før han besøkjer sider med kapslar som ikkje er naudsynte.</p>
<p>Etter direktivet frå Den europeiske unionen krev kapslar for analyse, reklame og partnarprogram eit informert samtykke. Unnatekne er tekniske kapslar og dei som trengst for ei teneste brukaren har bedt om.</p>
<h2>TYPAR KAPSLAR PÅ DENNE NETTSTADEN</h2>
<h3>ETTER FØREMÅL</h3>
<ul>
  <li><b>Tekniske og funksjonelle kapslar:</b> Dei gjer det mogleg å bruke nettstaden med vala og tenestene hans.</li>
  <li><b>Analysekapslar:</b> Dei måler korleis nettstaden blir brukt, for å gjere han betre.</li>
</ul>
<h3>ETTER EIGAR</h3>
<ul>
  <li><b>Eigne kapslar:</b> Dei blir sende frå ei datamaskin eller eit domene som utgjevaren av nettstaden styrer.</li>
  <li><b>Kapslar frå andre:</b> Dei blir sende frå ei datamaskin eller eit domene hos ein annan, som handsamar opplysningane.</li>
</ul>
<h3>ETTER LAGRINGSTID</h3>
<ul>
  <li><b>Øktkapslar:</b> Dei lagrar opplysningar berre medan brukaren besøkjer nettstaden.</li>
  <li><b>Varige kapslar:</b> Dei ligg på eininga så lenge den ansvarlege har fastsett, frå nokre minutt til fleire år.</li>
</ul>
<h2>HANDSAMING AV PERSONOPPLYSNINGAR</h2>
<p>{{operatorName}} er ansvarleg for handsaminga av personopplysningane til brukaren, i samsvar med forordning (EU) 2016/679 av 27. april 2016 (GDPR).</p>
<p><b>Føremål:</b> dei som er oppgitt for kvar kapsel i tabellen på denne sida.</p>
<p><b>Rettsleg grunnlag:</b> samtykket til brukaren (artikkel 6.1 i GDPR).</p>
<p><b>Lagringstid:</b> den som er oppgitt for kvar kapsel i tabellen.</p>
<p><b>Utlevering:</b> Opplysningane blir ikkje gitt til andre, anna enn gjennom deira eigne kapslar eller når lova krev det.</p>
<h3>Rettane til brukaren:</h3>
<p>Å trekkje samtykket når som helst.</p>
<p>Å få innsyn i, rette, overføre og slette opplysningane sine, og å avgrense eller protestere mot handsaminga.</p>
<p>Å klage til tilsynsstyresmakta (<a target="new" href="{{authority}}">{{authority}}</a>) om handsaminga ser ut til å bryte reglane.</p>
<h3>Kontakt for å bruke desse rettane:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-post: {{operatorEmail}}</p>
<h2>INFORMASJONSKAPSLAR</h2>
{{cookieTable}}
<p>Meir om å slå av kapslane til Google Analytics:</p>
<ul>
  <li><a target="new" href="{{analyticsPrivacy}}">Personvernerklæringa til Google</a></li>
  <li><a target="new" href="{{analyticsOptOut}}">Velje bort Google Analytics</a></li>
</ul>
<h2>SLIK SLETTAR DU KAPSLAR I DEI VANLEGASTE NETTLESARANE</h2>
{{browserTable}}
`,
    },
  },
};
