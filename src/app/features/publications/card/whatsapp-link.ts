import { environment } from '@environments/environment';

/** Hands an address to WhatsApp: to its application, or on wide screens to its page. */
export function whatsappLink(address: string, isMobile: boolean): string {
  const { whatsapp, whatsappApp } = environment.outside;
  return `${isMobile ? whatsappApp : whatsapp}/send?text=${encodeURIComponent(address)}`;
}
