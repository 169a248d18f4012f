import type { LegalTexts } from '../legal-texts';

// prettier-ignore
export const texts: LegalTexts = {
  lang: 'sv',
  owner: ['Ägare', 'Firmanamn', 'Organisationsnummer', 'Adress', 'E-post', 'Utfärdandenummer', 'Utfärdandedatum'],
  cookieColumns: ['NAMN', 'TYP', 'ÄGARE', 'ÄNDAMÅL', 'TID', 'ANMÄRKNINGAR'],
  cookies: [
    ['_ga', 'Analys', 'Google Analytics', 'Skiljer unika besökare åt. Skapas vid det första besöket med en webbläsare; senare besök med samma webbläsare räknas som samma användare.', '2 år', 'Bestående'],
    ['_gat', 'Analys', 'Google Analytics', 'Begränsar hur ofta uppgifter samlas in på välbesökta webbplatser.', '10 minuter', 'Session'],
    ['_gid', 'Analys', 'Google Analytics', 'Skiljer användare åt.', '24 timmar', 'Session'],
    ['cookies_acceptance', 'Teknisk', 'Egen', 'Kommer ihåg att användaren har godkänt cookiepolicyn.', '365 dagar', ''],
    ['lang', 'Teknisk', 'Egen', 'Behåller språket som användaren surfar på.', '24 timmar', 'Session'],
    ['language', 'Teknisk', 'Egen', 'Talar om för servern vilket språk som har valts, så att sidorna kommer på det språket.', '365 dagar', 'Bestående'],
    ['personalization_id', 'Socialt nätverk', 'Twitter', 'Används av Twitters tillägg för att samla information om tjänstens användare.', '2 år', 'Bestående'],
    ['pd', 'Socialt nätverk', 'Facebook', 'Används av Facebooks tillägg så att användaren kan dela innehåll i nätverket.', '2 år', 'Bestående'],
  ],
  browsers: ['Chrome', 'Internet Explorer, version 11', 'Firefox, version 65.0.1', 'Safari, version 5.1', 'Opera'],
  pages: {
    legal_notice: {
      heading: 'Användarvillkor och juridisk information',
      html: `
<h2>1. Vem som äger webbplatsen</h2>
<p>Enligt lagen om elektroniska tjänster är detta uppgifterna om ägaren av den här webbplatsen och dess mobilapp (nedan ”Webbplatsen”):</p>
{{owner}}
<h2>2. Ändamål och godkännande</h2>
<p>Webbplatsen informerar om klubbens idrott. Medlemmarna kan läsa nyheter, se lag, matcher och kalendrar, anmäla sig till aktiviteter, betala och få aviseringar. <b>Den som använder Webbplatsen godkänner de här villkoren.</b> Den som inte håller med om dem får inte använda den.</p>
<p>Anmälningar och köp kan ha egna villkor. De visas före bekräftelsen och går före de här i det som de reglerar.</p>
<h2>3. Användarkonton</h2>
<p>Vissa tjänster kräver ett konto. Den som skapar ett förbinder sig att lämna riktiga uppgifter och hålla dem aktuella. <b>Lösenordet är personligt och får inte lämnas vidare.</b> Misstänker du att någon annan känner till det, byt det och meddela {{clubMail}}.</p>
<p><b>Barn som ännu inte själva kan samtycka behöver en förälders eller vårdnadshavares samtycke</b> för att ha ett konto. En minderårigs anmälningar och betalningar är vårdnadshavarens sak.</p>
<h2>4. Regler för användningen</h2>
<p>Den som använder Webbplatsen ska följa lagen, handla i god tro och visa idrottslig respekt. Framför allt är det <b>förbjudet</b>:</p>
<ul>
  <li>Att publicera olagligt, våldsamt, diskriminerande eller kränkande innehåll, eller innehåll som innebär trakasserier.</li>
  <li>Att sprida bilder på eller uppgifter om andra, särskilt barn, utan nödvändigt tillstånd.</li>
  <li>Att utge sig för att vara någon annan eller utan tillåtelse ta sig in på konton eller skyddade områden.</li>
  <li>Att skicka oönskad reklam eller samla in andra användares uppgifter.</li>
  <li>Att införa skadliga program eller störa Webbplatsens drift.</li>
</ul>
<p>{{clubName}} kan ta bort innehåll och stänga av konton som bryter mot reglerna.</p>
<h2>5. Användarnas innehåll</h2>
<p><b>Varje användare ansvarar för de texter, foton och videor som hen publicerar</b> och garanterar att hen har rätt att göra det. Rättigheterna stannar hos användaren, som låter ägaren kostnadsfritt och utan ensamrätt visa innehållet på Webbplatsen och i klubbens profiler i sociala medier så länge det är publicerat.</p>
<p>Om något innehåll kränker dina rättigheter, skriv till {{clubMail}} och ange var det finns och varför det ska tas bort.</p>
<h2>6. Anmälningar och betalningar</h2>
<p>Pris, skatter, tidsfrister och betalsätt anges innan varje anmälan eller köp bekräftas. En anmälan kan behöva vänta på klubbens godkännande. Avanmälningar och återbetalningar följer villkoren för varje aktivitet, utan att det påverkar konsumenternas lagliga rättigheter.</p>
<h2>7. Upphovsrätt och varumärken</h2>
<p>Webbplatsens klubbmärken, varumärken, texter, bilder och program tillhör ägaren eller andra. <b>De får inte kopieras, spridas eller ändras utan tillstånd</b>, utom där lagen tillåter det. Länkar till de offentliga sidorna får delas.</p>
<h2>8. Ansvar och länkar</h2>
<p>Ägaren arbetar för att Webbplatsen ska vara tillgänglig och uppgifterna riktiga, men kan inte garantera att avbrott eller fel aldrig förekommer. Tider, resultat och tabeller är till för information: det som arrangören av varje tävling publicerar gäller.</p>
<p>Ägaren har ingen kontroll över andras webbplatser som det länkas till och tar bort en länk så snart det är känt att den leder till olagligt innehåll. Inget av detta begränsar ett ansvar som lagen inte tillåter att man friskriver sig från.</p>
<h2>9. Personuppgifter och cookies</h2>
<p>Hur dina uppgifter behandlas förklaras i <a href="{{privacy}}">integritetspolicyn</a>, och hur cookies används i <a href="{{cookies}}">cookiepolicyn</a>.</p>
<h2>10. Ändringar, tillämplig lag och domstol</h2>
<p>Ägaren kan uppdatera villkoren. Ändringar gäller från det att de publiceras och påverkar inte anmälningar eller köp som redan är bekräftade.</p>
<p><b>Villkoren följer lagen i det land där ägaren har sitt säte.</b> Tvister avgörs av de domstolar som lagen anger; konsumenter kan vända sig till domstolen där de bor.</p>
`,
    },
    privacy: {
      heading: 'Integritetspolicy',
      html: `
<p>Policyn förklarar hur {{clubName}} behandlar personuppgifter om dem som använder den här webbplatsen och dess mobilapp, enligt förordning (EU) 2016/679 (GDPR) och den nationella lagen om dataskydd.</p>
<h2>1. Personuppgiftsansvarig</h2>
{{owner}}
<h2>2. Vilka uppgifter vi behandlar</h2>
<p>Vi behandlar de uppgifter som du eller din vårdnadshavare lämnar till oss och dem som uppstår genom din verksamhet i klubben. Beroende på vilka tjänster du använder kan det vara:</p>
<ul>
  <li>Identitets- och kontaktuppgifter, som namn, födelsedatum, id-handling, foto, adress, telefon och e-post.</li>
  <li>Idrottsuppgifter, som lag, kallelser, närvaro och resultat.</li>
  <li>Svaren och handlingarna i dina anmälningar.</li>
  <li>Bank- och faktureringsuppgifter.</li>
  <li>Hälsouppgifter, när en skada registreras eller en anmälan frågar efter dem.</li>
  <li>Dina inlägg, kommentarer och meddelanden samt tekniska uppgifter om din anslutning.</li>
</ul>
<p>Varje formulär anger vilka uppgifter som är obligatoriska; utan dem kan vi inte behandla ärendet.</p>
<h2>3. Varför, och på vilken rättslig grund</h2>
<ul>
  <li>Sköta ditt konto, dina anmälningar, ditt deltagande i lagen, betalningar och aviseringar om verksamheten: fullgörandet av ditt förhållande till klubben (artikel 6.1 b i GDPR).</li>
  <li>Uppfylla skyldigheter om bokföring, skatt och idrott: en rättslig förpliktelse (artikel 6.1 c).</li>
  <li>Svara på dina frågor, publicera din bild och skicka reklam till dig: ditt samtycke (artikel 6.1 a).</li>
  <li>Följa upp skador och behandla andra hälsouppgifter: ditt uttryckliga samtycke (artikel 9.2 a).</li>
  <li>Hålla tjänsten säker och förebygga missbruk: vårt berättigade intresse (artikel 6.1 f).</li>
</ul>
<p>Vi fattar inga beslut om dig som enbart bygger på automatiserad behandling.</p>
<h2>4. Minderåriga</h2>
<p>När en behandling bygger på samtycke ger en förälder eller vårdnadshavare det för barn som ännu inte kan göra det själva, och kan också utöva barnets rättigheter i dess namn.</p>
<h2>5. Hur länge vi sparar dem</h2>
<p>Vi sparar uppgifterna så länge ditt förhållande till klubben varar eller tills du drar tillbaka ditt samtycke. Därefter spärras de så länge rättsliga krav kan ställas, och sedan raderas de.</p>
<h2>6. Vem som kan få dem</h2>
<p>Vi säljer inte dina uppgifter. Vi lämnar bara ut dem när det behövs, till:</p>
<ul>
  <li>Förbund, tävlingsarrangörer och försäkringsbolag, för licenser och försäkringar.</li>
  <li>Banker och betaltjänster, för att ta emot betalningar.</li>
  <li>Myndigheter och domstolar, när lagen kräver det.</li>
  <li>Leverantörer som behandlar dem för vår räkning, till exempel för drift och utskick av aviseringar.</li>
</ul>
<p>Det som publiceras på webbplatsens öppna sidor kan ses av alla besökare. Om en leverantör behandlar uppgifter utanför Europeiska ekonomiska samarbetsområdet sker det med de garantier som kapitel V i GDPR kräver.</p>
<h2>7. Dina rättigheter</h2>
<p>Du kan få tillgång till dina uppgifter, få dem rättade eller raderade, invända mot behandlingen, begränsa den och begära att uppgifterna flyttas. Du kan också när som helst dra tillbaka ditt samtycke, utan att det påverkar lagligheten av tidigare behandling.</p>
<p>Skriv till {{clubMail}} eller {{clubAddress}} för att utöva rättigheterna. Det är kostnadsfritt och vi svarar inom en månad. Är du inte nöjd kan du klaga hos dataskyddsmyndigheten.</p>
<h2>8. Säkerhet, cookies och ändringar</h2>
<p>Vi skyddar dina uppgifter med tekniska och organisatoriska åtgärder som är anpassade till risken. Hur cookies används förklaras i <a href="{{cookies}}">cookiepolicyn</a>. Om policyn ändras publicerar vi den nya versionen här.</p>
`,
    },
    cookies: {
      heading: 'Cookiepolicy',
      html: `
<h2>OM COOKIES</h2>
<p>Cookies och liknande tekniker, som lokala delade objekt, flash-cookies och pixlar, är verktyg som webbservrar använder för att spara och läsa information om sina besökare och få webbplatsen att fungera som den ska.</p>
<p>Med dem kan servern komma ihåg vissa av användarens uppgifter, till exempel visningsinställningar, namn och lösenord eller produkter av intresse.</p>
<h2>COOKIES SOM KRÄVER SAMTYCKE OCH COOKIES SOM ÄR UNDANTAGNA</h2>
<p>Lagen kräver användarens uttryckliga samtycke innan hen besöker sidor med cookies som inte är nödvändiga.</p>
<p>Enligt Europeiska unionens direktiv kräver cookies för analys, reklam och partnerprogram ett informerat samtycke. Undantagna är tekniska cookies och de som behövs för en tjänst som användaren har bett om.</p>
<h2>TYPER AV COOKIES PÅ DEN HÄR WEBBPLATSEN</h2>
<h3>EFTER ÄNDAMÅL</h3>
<ul>
  <li><b>Tekniska och funktionella cookies:</b> de gör att man kan använda webbplatsen med dess funktioner och tjänster.</li>
  <li><b>Analyscookies:</b> de mäter hur webbplatsen används för att förbättra den.</li>
</ul>
<h3>EFTER ÄGARE</h3>
<ul>
  <li><b>Egna cookies:</b> skickas från en dator eller domän som webbplatsens utgivare sköter.</li>
  <li><b>Andras cookies:</b> skickas från en dator eller domän hos någon annan, som behandlar de insamlade uppgifterna.</li>
</ul>
<h3>EFTER LAGRINGSTID</h3>
<ul>
  <li><b>Sessionscookies:</b> de sparar uppgifter bara medan användaren besöker webbplatsen.</li>
  <li><b>Bestående cookies:</b> de finns kvar på enheten så länge som den ansvariga bestämmer, från några minuter till flera år.</li>
</ul>
<h2>BEHANDLING AV PERSONUPPGIFTER</h2>
<p>{{operatorName}} är ansvarig för behandlingen av användarens personuppgifter, enligt förordning (EU) 2016/679 av den 27 april 2016 (GDPR).</p>
<p><b>Ändamål:</b> de som anges för varje cookie i tabellen på den här sidan.</p>
<p><b>Rättslig grund:</b> användarens samtycke (artikel 6.1 i GDPR).</p>
<p><b>Lagringstid:</b> den som anges för varje cookie i tabellen.</p>
<p><b>Utlämnande:</b> uppgifterna lämnas inte ut till andra, utom genom deras egna cookies eller när lagen kräver det.</p>
<h3>Användarens rättigheter:</h3>
<p>Att när som helst dra tillbaka sitt samtycke.</p>
<p>Att få tillgång till, rätta, flytta och radera sina uppgifter samt begränsa eller invända mot behandlingen.</p>
<p>Att klaga hos tillsynsmyndigheten (<a target="_blank" rel="noopener" href="{{authority}}">{{authority}}</a>) om behandlingen anses bryta mot reglerna.</p>
<h3>Kontaktuppgifter för att utöva rättigheterna:</h3>
<p>{{operatorName}}, {{operatorAddress}}. E-post: {{operatorEmail}}</p>
<h2>COOKIES</h2>
{{cookieTable}}
<p>Mer information om att stänga av Google Analytics cookies:</p>
<ul>
  <li><a target="_blank" rel="noopener" href="{{analyticsPrivacy}}">Googles integritetspolicy</a></li>
  <li><a target="_blank" rel="noopener" href="{{analyticsOptOut}}">Välja bort Google Analytics</a></li>
</ul>
<h2>SÅ TAR DU BORT COOKIES I DE VANLIGASTE WEBBLÄSARNA</h2>
{{browserTable}}
`,
    },
  },
};
