import { environment } from '@environments/environment';

/** Returns the WhatsApp link that shares a URL: to the application, or on wide screens to its website. */
export function whatsappLink(address: string, isMobile: boolean): string {
  const { whatsapp, whatsappApp } = environment.outside;
  return `${isMobile ? whatsappApp : whatsapp}/send?text=${encodeURIComponent(address)}`;
}
