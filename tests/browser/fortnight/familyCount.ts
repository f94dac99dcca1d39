/*
 * What a family would keep on a sheet of paper at the fridge. Its rules are not those of the app, and it shares no code
 * with it: a number that differs between the two is wrong in one of them.
 */

export type Person = 'Anna' | 'Viktor' | 'Misha' | 'Rex';
export type Medicine = 'Yasmin' | 'Lisinopril' | 'Amoxicillin' | 'Ibuprofen' | 'Bravecto';

interface Line {
  /** For which day it is planned, and the day on which it is taken when it was put off past midnight. */
  day: string;
  movedTo?: string;
  time: string;
  who: Person;
  medicine: Medicine;
  mark: 'open' | 'taken' | 'missed';
}

export interface Figures {
  planned: number;
  taken: number;
  missed: number;
}

/** The day so many days after Monday, March 23. */
export function day(after: number): string {
  return new Date(Date.UTC(2026, 2, 23 + after)).toISOString().slice(0, 10);
}

export class FamilyCount {
  readonly left: Record<Medicine, number> = {
    Yasmin: 11 + 21,
    Lisinopril: 10,
    Amoxicillin: 20,
    Ibuprofen: 7,
    Bravecto: 2,
  };
  readonly asNeeded: string[] = [];
  private lines: Line[] = [];

  plan(who: Person, medicine: Medicine, times: readonly string[], days: number): void {
    for (let after = 0; after < days; after++) {
      for (const time of times) this.lines.push({ day: day(after), time, who, medicine, mark: 'open' });
    }
    this.lines.sort((a, b) => `${a.day} ${a.time}`.localeCompare(`${b.day} ${b.time}`));
  }

  take(who: Person, day: string, time: string, tablets: number): void {
    const line = this.find(who, day, time);
    line.mark = 'taken';
    this.left[line.medicine] -= tablets;
  }

  takeBack(who: Person, day: string, time: string, tablets: number): void {
    const line = this.find(who, day, time);
    line.mark = 'open';
    this.left[line.medicine] += tablets;
  }

  miss(who: Person, day: string, time: string): void {
    this.find(who, day, time).mark = 'missed';
  }

  putOff(who: Person, day: string, time: string, movedTo: string): void {
    this.find(who, day, time).movedTo = movedTo;
  }

  strike(who: Person, day: string): void {
    this.lines = this.lines.filter((line) => line.who !== who || line.day !== day);
  }

  takeAsNeeded(day: string): void {
    this.asNeeded.push(day);
    this.left.Ibuprofen -= 1;
  }

  /** What the day has yet to bring, the earliest first. */
  openOn(day: string): Line[] {
    return this.lines.filter((line) => (line.movedTo ?? line.day) === day && line.mark === 'open');
  }

  /** As the day went: with what was put off until then, and without what was put off until later. */
  on(day: string): Figures {
    return sum(this.lines.filter((line) => (line.movedTo ?? line.day) === day));
  }

  /** By the day for which it was planned, both included. */
  between(from: string, to: string, who?: Person): Figures {
    return sum(this.lines.filter((line) => line.day >= from && line.day <= to && (!who || line.who === who)));
  }

  private find(who: Person, day: string, time: string): Line {
    const line = this.lines.find((one) => one.who === who && one.day === day && one.time === time);
    if (!line) throw new Error(`${who} has nothing planned for ${day} at ${time}`);
    return line;
  }
}

function sum(lines: readonly Line[]): Figures {
  const count = (mark: Line['mark']) => lines.filter((line) => line.mark === mark).length;
  return { planned: lines.length, taken: count('taken'), missed: count('missed') };
}
