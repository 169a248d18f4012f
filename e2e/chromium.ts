import chromium from '@sparticuz/chromium';

/** A browser that comes with the packages; CHROMIUM_PATH names another one, for machines that it does not serve. */
export async function browserOptions() {
  const own = process.env['CHROMIUM_PATH'];
  if (own) return { executablePath: own, args: ['--no-sandbox', '--disable-gpu'] };
  return { executablePath: await chromium.executablePath(), args: chromium.args };
}
