#!/usr/bin/env python3
"""Players who live by the curves: an hour with the guide, then three logins a day.

Shows when each castle level comes, where the player waits and what is short:

    ./simulate.py        100 days of 9 players, each with habits of their own
    ./simulate.py 30     30 days

What to aim for: in the first hour something is ready every few seconds, later every few minutes, and the first real
pause comes after three quarters of an hour. On the first day every login ends with three busy builders. In the first
month a castle level takes a day, then a week, and the player decides what to be short of. After three months the last
chapter falls.
"""
import random
import sys
from statistics import median

from curves import (BUILDINGS, FIELDS, RES, YIELDS, cost, farms, force, hour, lord_need, nice, output, plots, price,
                    seconds, slot, soldier_cost, soldier_force, soldier_load, stage, storage, study_cost, study_time,
                    tier_of)
from rows import read

PAID_IN = [arm["Paid"].split() for arm in read("arms")]


class City:
    def __init__(self):
        self.t = 0
        self.have = dict.fromkeys(RES, 5000.0)
        self.level = {b: 0 for b in BUILDINGS if b not in FIELDS.values()} | {"Castle": 1}
        self.fields = {res: [] for res in FIELDS}
        self.jobs, self.study, self.techs, self.queues = [], None, 0, 2
        self.gems, self.energy, self.fights, self.army = 50, 20.0, 0, {1: 40}
        self.lord, self.exp, self.general_exp = 1, 0, 0
        self.missions = {"Castle": 1}
        self.castles, self.lords, self.chapters = {}, {}, {}
        self.made, self.lost, self.given = ({res: 0.0 for res in RES} for _ in range(3))

    # Time and production
    def bonus(self):
        return 1 + 0.02 * self.techs / 18               # every technology gives 2 % a level

    def speed(self, res):
        if res == "gold":
            return sum(YIELDS[b] * output(self.level[b]) for b in ("Castle", "MFactory")) * self.bonus()
        return sum(map(output, self.fields[res])) * YIELDS[FIELDS[res]] * self.bonus()

    def room(self, res):
        own = sum(storage(FIELDS[res], n) for n in self.fields[res]) if res in FIELDS else storage("MFactory", self.level["MFactory"])
        return own + sum(storage(b, self.level[b]) for b in ("Castle", "Depot", "Depot2"))

    def wait_until(self, t):
        while self.t < t:
            stop = min([t, self.study or t] + [job[0] for job in self.jobs])
            for res in RES:
                grown = self.speed(res) * max(0, stop - self.t) / 3600
                kept = min(grown, max(0, self.room(res) - self.have[res]))
                self.have[res] += kept
                self.made[res] += kept
                self.lost[res] += grown - kept
            self.energy = max(self.energy, min(20, self.energy + (stop - self.t) / 1800))
            self.t = max(self.t, stop)
            for job in [job for job in self.jobs if job[0] <= self.t]:
                self.jobs.remove(job)
                self.finish(*job[1:])
            if self.study and self.study <= self.t:
                self.study, self.techs = None, self.techs + 1
                self.learn((self.techs // 18 + 1) ** 2)

    def finish(self, building, place, n):
        if building in FIELDS.values():
            next(self.fields[res] for res in FIELDS if FIELDS[res] == building)[place] = n
        else:
            self.level[building] = n
        if building == "Castle":
            self.castles[n] = self.t
        self.learn(n * n)
        self.collect_missions()

    def learn(self, exp):
        self.exp += exp
        while self.exp >= lord_need(self.lord):
            self.exp -= lord_need(self.lord)
            self.lord += 1
            self.lords[self.lord] = self.t

    # Rewards
    def give(self, res, amount):
        self.have[res] += amount
        self.given[res] += amount

    def collect_missions(self):
        """Each step pays an hour of two resources at the castle level it belongs to."""
        done = {b: self.level[b] for b in ("Castle", "Barrack", "MFactory", "Academy", "Depot")}
        for res, places in self.fields.items():         # step n asks for some fields of level n
            done[res] = max((n for n in range(1, 31) if sum(v >= n for v in places) >= min(5, 1 + n // 2)), default=0)
        for kind, (name, steps) in enumerate(done.items()):
            for step in range(self.missions.get(name, 0) + 1, steps + 1):
                self.missions[name] = step
                for shift in (0, 2):
                    self.give(RES[(step + kind + shift) % 5], nice(hour(step)))
                if name == "Castle":
                    self.learn(30 * step)
                    self.gems += 10

    def daily_affair(self):
        for shift in (0, 2):
            self.give(RES[int(self.t / 60 + shift) % 5], nice(hour(self.level["Castle"]) / 2))
        self.learn(15 * self.level["Castle"])
        self.gems += 3

    # Building and research
    def start(self, building, place, n):
        self.pay(cost(building, n))
        for res in FIELDS:
            if FIELDS[res] == building and place == len(self.fields[res]):
                self.fields[res].append(0)
        self.jobs.append((self.t + seconds(building, n) / self.bonus(), building, place, n))

    def pay(self, bill):
        for res, amount in bill.items():
            self.have[res] -= amount

    def castle_ready(self):
        castle = self.level["Castle"]
        return castle < 30 and self.level["Barrack"] >= castle - 1 and all(job[1] != "Castle" for job in self.jobs)

    def wishes(self):
        """What the player would like to build: (how late, building, place, level), the most wanted first."""
        castle, wishes = self.level["Castle"], []
        if self.castle_ready():
            wishes.append((0, "Castle", 0, castle + 1))
        for b, n in self.level.items():
            if b != "Castle" and castle >= BUILDINGS[b][0] and n < castle:
                late = {"Barrack": 0.1, "MFactory": 1}.get(b, 2) - 0.25 * (castle - n)
                if b.startswith("Depot") and self.room("food") < 1.1 * price(castle + 1):
                    late = 0.05
                wishes.append((max(0.05, late), b, 0, n + 1))
        for res, places in self.fields.items():
            if len(places) < (farms(castle) if res == "food" else plots(castle) // 3):
                wishes.append((0.3, FIELDS[res], len(places), 1))
            for n, i in sorted((n, i) for i, n in enumerate(places) if 0 < n < castle)[:3]:
                late = 0.5 + 1.5 * self.have[res] / self.room(res) + 0.15 * (n - 0.6 * castle)
                wishes.append((late, FIELDS[res], i, n + 1))
        busy = {job[1:3] for job in self.jobs}
        return sorted(wish for wish in wishes if wish[1:3] not in busy)

    def build(self):
        if len(self.jobs) >= self.queues:
            return False
        saving = cost("Castle", min(30, self.level["Castle"] + 1))
        for late, b, place, n in self.wishes():
            bill = cost(b, n)
            if any(self.have[res] < amount for res, amount in bill.items()):
                continue
            if late <= 0.1 or all(a <= 0.3 * self.have[r] or self.have[r] - a >= saving.get(r, 0) for r, a in bill.items()):
                self.start(b, place, n)
                return True
        return False

    def study_bill(self):
        return dict.fromkeys(("food", "gold", RES[1 + self.techs % 3]), study_cost(self.techs // 18 + 1))

    def research(self):
        n = self.techs // 18 + 1
        if not self.study and self.level["Academy"] >= 1.4 * n and all(self.have[r] >= 2 * a for r, a in self.study_bill().items()):
            self.pay(self.study_bill())
            self.study = self.t + study_time(n) / (1 + 0.02 * self.level["Academy"])
            return True
        return False

    def short_of(self):
        """Resources that the next castle level, research or barracks level lacks now."""
        bills = [cost("Castle", self.level["Castle"] + 1)] if self.castle_ready() else []
        bills += [self.study_bill()] if not self.study and self.level["Academy"] else []
        bills += [cost(b, n) for late, b, _, n in self.wishes() if late <= 0.1]
        return {res for bill in bills for res, amount in bill.items() if self.have[res] < amount}

    def trade(self):
        """The shop sells packs: two gold for one of what is short. A third of the gold stays."""
        spare = (self.have["gold"] - self.room("gold") / 3) / 2
        short = self.short_of() - {"gold"}
        if spare < 1000 or not short:
            return False
        self.have["gold"] -= 2 * spare
        for res in short:
            self.have[res] += spare / len(short)
        return True

    # Army
    def march(self, worth, marches=1):
        room, total = marches * 6 * (slot(self.lord) + 30), 0
        for t in sorted(self.army, reverse=True):
            n = min(room, self.army[t])
            total, room = total + n * worth(t), room - n
        return total

    def train(self):
        for b in ("Barrack", "Barrack2"):
            if self.level[b]:
                t, arm = tier_of(self.level[b]), int(self.t / 3600 + len(b)) % 4
                want = min(200, 18 * (slot(self.lord) + 30) - self.army.get(t, 0))
                n = int(min([want] + [0.3 * self.have[res] / soldier_cost(t) for res in PAID_IN[arm]]))
                if n > 0:
                    self.pay({res: n * soldier_cost(t) for res in PAID_IN[arm]})
                    self.army[t] = self.army.get(t, 0) + n

    def fight(self):
        """A campaign fight for 2 energy: the next one, or the same again for its reward."""
        if self.energy < 2:
            return False
        self.energy -= 2
        general = (self.general_exp * 0.3) ** (1 / 3)   # its level
        own = self.march(soldier_force) * self.bonus() * (1.1 + 0.006 * general)
        odds = own / (0.85 * force(stage(self.fights)))
        self.give(RES[self.fights % 5], nice(hour(stage(self.fights)) / 6))
        self.general_exp += 20 + 4 * self.fights
        self.learn(10)
        if odds >= 1 and self.fights < 120:
            self.fights += 1
            if self.fights % 10 == 0:
                self.chapters[self.fights // 10] = self.t
                self.gems += 20
        odds = max(1.2, odds)                           # a player who is too weak takes an easier fight
        fallen = max(0.4 / odds ** 7, 0.04 / odds ** 2)     # a third is dead, healing the rest costs gold
        healing = sum(n * fallen * soldier_cost(t) / 2 for t, n in self.army.items())
        self.pay({"gold": min(self.have["gold"], healing)})
        self.army = {t: int(n * (1 - fallen / 3)) for t, n in self.army.items()}
        return True


def guide(city):
    """Barracks, 20 archers, a fight, a general, three fields, two rewards, the gift."""
    city.start("Barrack", 0, 1)
    city.wait_until(40)
    city.pay({"food": 20 * soldier_cost(1), "wood": 20 * soldier_cost(1)})
    city.army[1], city.gems = 60, city.gems - 1
    city.wait_until(90)
    city.fight()
    city.wait_until(200)
    for res in ("wood", "stone", "iron"):
        city.start(FIELDS[res], 0, 1)
        city.wait_until(city.t + 20)
    city.wait_until(340)
    for res in RES:
        city.give(res, 5000)
    city.gems += 50


def calendar(t):
    """The day of the game, which begins at 19:00 of day 1."""
    return int(t + 19 * 3600) // 86400 + 1


def play(days, seed=0):
    """The first evening from 19:00 to 20:00, then logins at about 8:00, 13:00 and 21:00."""
    habit, city, waits, short, today, affairs = random.Random(seed), City(), [], [], 1, 5
    guide(city)
    logins = [(0, 3600)] + [((24 * day + h + habit.uniform(-1, 1)) * 3600, habit.uniform(480, 960))
                            for day in range(days) for h in (13, 18, 26)]
    for begin, length in logins:
        city.wait_until(begin)
        first = begin == 0
        evening = first or begin % 86400 < 3 * 3600
        if calendar(city.t) > today:
            today, affairs = calendar(city.t), 5
            city.gems += 12                             # the login reward, on average
        if not first:                                   # two marches come home with what is short
            need = cost("Castle", min(30, city.level["Castle"] + 1))
            res = min(RES, key=lambda r: city.have[r] / need.get(r, 0.3 * city.room(r)))
            city.give(res, city.march(soldier_load, 2))
        city.train()
        while city.t < begin + length:
            if city.queues == 2 and city.gems >= 50:
                city.queues, city.gems = 3, city.gems - 50
            if city.research() or city.build():
                city.wait_until(city.t + (15 if first else 8))
            elif city.fight():
                city.wait_until(city.t + 45)
            elif affairs > (0 if evening else 2):       # five a day, two of them kept for the evening
                affairs -= 1
                city.daily_affair()
                city.wait_until(city.t + 60)
            elif city.trade():
                city.wait_until(city.t + 15)
            else:
                ready = min([job[0] for job in city.jobs] + [begin + length])
                if not first and ready - city.t > 90:
                    break
                if first and ready - city.t > 1:
                    waits.append((city.t, ready - city.t, city.short_of()))
                city.wait_until(max(ready, city.t + 1))
        if not first:
            short.append(city.short_of())
    return city, waits, short


# ------------------------------------------------------------------ the report

def when(times):
    t = median(times)
    return f"{t / 60:.0f} min" if t < 7200 else f"day {calendar(t)}"


def line(name, players, reached, shown):
    common = [n for n in shown if sum(n in reached(city) for city in players) > len(players) / 2]
    print(f"{name:8}" + ", ".join(f"{n}: {when([reached(city).get(n, 1e9) for city in players])}" for n in common))


def main():
    days = int(sys.argv[1]) if len(sys.argv) > 1 else 100
    runs = [play(days, seed) for seed in range(9)]
    players = [city for city, _, _ in runs]
    line("Castle", players, lambda city: city.castles, range(2, 31))
    line("Lord", players, lambda city: city.lords, (3, 4, 8, 10, 12, 20, 30, 40, 50))
    line("Chapter", players, lambda city: city.chapters, range(1, 13))
    early = [length for _, waits, _ in runs for t, length, _ in waits if t < 1200]
    print(f"\nLongest wait in the first 20 minutes: {max(early, default=0):.0f} s. In the first hour, one player:")
    for t, length, short in runs[0][1]:
        if length >= 30:
            print(f"  minute {t / 60:2.0f}: {length:3.0f} s, " + (", ".join(sorted(short)) + " short" if short else "builders busy"))
    print("\nResource  short at the end of a login  lost to full stores  from rewards and marches")
    for res in RES:
        lacks = [res in short for _, _, shorts in runs for short in shorts]
        made, lost, given = (sum(getattr(city, kind)[res] for city in players) for kind in ("made", "lost", "given"))
        print(f"{res:9}{sum(lacks) / len(lacks):28.0%}{lost / (made + lost):21.0%}{given / (made + given):26.0%}")
    print(f"\nGems earned in {days} days: {median(city.gems for city in players) + 51:.0f}")


if __name__ == "__main__":
    main()
