/*
 * Turns a compact plan of sponsors into category and sponsor rows. It also writes the number of
 * visible categories into each club's record, so the clubs passed in are changed. Ids follow from
 * the position in the plan, so a row put in the middle renumbers those after it.
 */
import { slugOf } from '../core/records.ts';
import type { DemoClub } from './clubs.ts';

export interface SponsorCategory {
  id: string;
  clubId: string;
  name: string;
  sectionId: string | null;
  order: number;
  visibility: boolean;
}

export interface Sponsor {
  id: string;
  clubId: string;
  categoryId: string;
  name: string;
  url: string;
  order: number;
  visibility: boolean;
  deleteable: boolean;
}

/**
 * Firms are separated by bars; an empty string makes a category without sponsors. Without a
 * section the category gets null.
 */
const sponsorPlan: [clubId: string, category: string, names: string, sectionId?: string][] = [
  ['1', 'Patrocinador principal', 'Aguas de Poniente'],
  ['1', 'Patrocinadores', 'Clínica Dársena|Horno Tres Espigas|Óptica Bahía Clara|Gráficas Salitre|Talleres Bujía'],
  ['1', 'Colaboradores', 'Ferretería Poniente|Frutas Abelarda|Nautilo|Copistería Eco|Heladería Brisa|Autoescuela Ceda'],
  ['1', 'Amigos del fútbol sala', 'Bar La Cantina|Pinturas Arcoíris', '102'],
  ['2', 'Patrocinador oficial', 'Molins Farigola'],
  ['2', 'Col·laboradors', 'Forn Crostó|Fusteria Xiprer|Taxi Vall|Ferreteria Clau'],
  ['3', 'Colaboran', 'Redes Marina|Hotel Levantisco'],
  ['1', 'Antiguos patrocinadores', 'Conservas El Ancla'],
  ['1', 'Instituciones', ''],
  ['9', 'Federaciones', 'Federación del Litoral|Federación de la Sierra|Federación de las Islas'],
];

/** Not every firm has a site of its own. */
const links: Record<string, string> = { 'Talleres Bujía': '', 'Bar La Cantina': 'http://localhost/club/contact' };

export function createSponsors(_today: Date, { clubs }: { clubs: DemoClub[] }) {
  const sponsorCategories: SponsorCategory[] = [];
  const sponsors: Sponsor[] = [];
  for (const [clubId, name, firms, sectionId = null] of sponsorPlan) {
    // `order` counts within the club, from 1, while the id counts over all clubs: the eighth row
    // is the fifth of club 1, so it gets id 808 and order 5.
    const category: SponsorCategory = {
      id: String(801 + sponsorCategories.length),
      clubId,
      name,
      sectionId,
      order: sponsorCategories.filter((entry) => entry.clubId === clubId).length + 1,
      visibility: name !== 'Antiguos patrocinadores',
    };
    sponsorCategories.push(category);
    // Splitting an empty string gives one empty name, which the filter removes.
    firms
      .split('|')
      .filter(Boolean)
      .forEach((firm, order) => {
        // The order of sponsors starts at 0 in each category. An empty link in `links` is kept,
        // since only a missing entry falls back to an address made from the name.
        sponsors.push({
          id: String(821 + sponsors.length),
          clubId,
          categoryId: category.id,
          name: firm,
          url: links[firm] ?? `https://${slugOf(firm)}.example`,
          order,
          visibility: firm !== 'Copistería Eco',
          deleteable: firm !== 'Clínica Dársena',
        });
      });
  }

  // Must run after the loop above has filled the list. Hidden categories do not count: club 1 has
  // six and gets 5.
  for (const { id, record } of clubs) {
    record.sponsorCategories = sponsorCategories.filter(({ clubId, visibility }) => clubId === id && visibility).length;
  }
  return { sponsorCategories, sponsors };
}
