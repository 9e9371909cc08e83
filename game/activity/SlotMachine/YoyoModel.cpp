/*
 * Works out the day of the slot machine from its start date and keeps the digits and the taken
 * flag up to date from the server's answers. Whether it runs, which digit belongs to a day and
 * whether a pull is possible all follow from that day and the told state.
 */
#include "game/activity/SlotMachine/YoyoModel.h"

#include <algorithm>

#include "base/Dates.h"
#include "base/GameData.h"
#include "base/ServerTimeData.h"
#include "net/Events.h"

namespace korvalt {

SlotMachine::SlotMachine() : ToldActivity("YoyoModel") {
    // Only the server knows whether it runs.
    watch(entryGameOk, [this] { load(); });
}

std::optional<Span> SlotMachine::toldSpan() const {
    constexpr int aWhile = 100'000;  // seconds; its days tell when it really ends
    const bool isRunning = ModuleEnabled::YOYOLE && state().startdate() > 0 && currentDay() <= days;
    const auto now = ServerTimeData->serverNowTimeS();
    // Starts at the present moment at each call, so the end stays ahead until the days run out.
    // When it doesn't run, the result is an empty span and not nullopt, which would mean that the
    // server doesn't decide.
    return isRunning ? Span{now, now + aWhile} : Span();
}

int SlotMachine::currentDay() const {
    // The first day can come again in another time zone.
    return 1 + std::max(0, daysBetween(state().startdate(), ServerTimeData->dateNow()));
}

std::optional<int> SlotMachine::digitOf(int day) const {
    const int digit = day == 1   ? state().first()
                      : day == 2 ? state().second()
                      : day == 3 ? state().third()
                                 : -1;
    // 0 is a digit like the others; a negative number stands for a reel not yet spun.
    return digit < 0 ? std::nullopt : std::optional(digit);
}

bool SlotMachine::pull() {
    return orders.send(pb::SceActivityGemRockStart(), 0, [this](const pb::SseActivityGemRockStart& answer) {
        // Emitted before the state changes, so a listener can start its reel before `changed`
        // makes windows show the digit.
        pulled.emit(answer);
        change([&](State& state) {
            if (answer.day() == 1) state.set_first(answer.value());
            if (answer.day() == 2) state.set_second(answer.value());
            if (answer.day() == 3) state.set_third(answer.value());
        });
    });
}

bool SlotMachine::take() {
    return orders.send(pb::SceActivityGemRockTake(), 0, [this](const pb::SseActivityGemRockTake& answer) {
        change([](State& state) { state.set_btake(true); });
        thank(phrase("KV_YOYO_GOTTEN", answer.gem()));
    });
}

}  // namespace korvalt
