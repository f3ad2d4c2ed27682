/*
 * Prints what a run came to, from the counts gathered in a `Record`. The functions only read it
 * and keep nothing between calls, so their order matters to the printed text alone. Two helpers
 * turn arrays whose index carries a meaning, a duration or a count, into text. The gifts are first
 * summed by source, then divided by the days played.
 */
#include "tools/autoplayer/Report.h"

#include "tools/autoplayer/Record.h"

#include <cstdio>
#include <map>
#include <numeric>

namespace Lexmoor::Autoplay {
namespace {

/// What so large a share of its frames took at most.
double BoardMillisecondsOf(const Record& record, double share) {
    // Each entry counts the frames of one tenth of a millisecond, so the walk from the fastest on
    // stops in the entry where the share is reached. With {50, 45, 5} and 0.99, `left` goes from
    // 99 to 49, 4 and -1; the third entry gives 0.3 ms, its upper edge.
    double left = share * std::reduce(record.BoardFrames.begin(), record.BoardFrames.end());
    const auto last = std::ranges::find_if(record.BoardFrames, [&](int frames) { return (left -= frames) <= 0; });
    return static_cast<double>(last - record.BoardFrames.begin() + 1) / 10;
}

// Entry n holds how often it was n, and the last one also what went beyond: {3, 1, 0} prints "3
// times 0, 1 times 1, 0 times 2 or more". It ends the line that the caller began.
void PrintCounts(const auto& counts) {
    for (size_t count = 0; count < counts.size(); ++count)
        std::printf(" %d times %zu%s", counts[count], count, count + 1 < counts.size() ? "," : " or more\n");
}

} // namespace

void ReportFrames(const Record& record) {
    const auto frames = static_cast<double>(record.Frames);
    std::printf("%d levels won in %.0f frames of %.2f ms; starts of the game: %d.\n", record.LevelsWon, frames,
                1000 * record.ProcessorSeconds / frames, record.Starts);
    std::printf("99 of 100 frames of the board took at most %.1f ms. The slowest frames:\n",
                BoardMillisecondsOf(record, 0.99));
    for (const SlowFrame& frame : record.SlowestFrames)
        std::printf("  %6.1f ms of work, %6.1f ms in all: %s, frame %s\n", 1000 * frame.ProcessorSeconds,
                    1000 * frame.Seconds, frame.Screen.Text(), std::to_string(frame.Number).c_str());
}

void ReportPopups(const Record& record) {
    std::printf("Unasked popups at a day's first start:");
    PrintCounts(record.Interruptions[static_cast<size_t>(Pause::FirstStartOfDay)]);
    std::printf("Unasked popups between levels:");
    PrintCounts(record.Interruptions[static_cast<size_t>(Pause::BetweenLevels)]);
    for (const auto& [popup, times] : record.Popups)
        std::printf("  %d times %s\n", times, popup.Text());
    std::printf("Tutorials in a level:");
    PrintCounts(record.Tutorials);
}

void ReportGifts(const Record& record, int days) {
    struct Income {
        std::int64_t Coins = 0, Boosters = 0;
    };
    std::map<std::string, Income> incomes;
    for (const auto& [name, gift] : record.Gifts) {
        // A name has to contain " from ": "gold from chest" adds its worth to the coins of
        // "chest", and anything but "gold" before it counts as boosters.
        const std::string_view text = name.Text(), from = " from ";
        const size_t end = text.find(from);
        Income& income = incomes[std::string(text.substr(end + from.size()))];
        (text.substr(0, end) == "gold" ? income.Coins : income.Boosters) += gift.Worth;
    }
    std::puts("Earned a day, in coins and in boosters at their price:");
    Income all;
    for (const auto& [source, income] : incomes) {
        // The factor 1.0 keeps the fraction: 250 coins in 3 days are 83.3.
        if (income.Coins + income.Boosters > 0)
            std::printf("  %6.1f %6.1f %s\n", 1.0 * income.Coins / days, 1.0 * income.Boosters / days, source.c_str());
        all.Coins += income.Coins;
        all.Boosters += income.Boosters;
    }
    std::printf("  %6.1f %6.1f in all\n", 1.0 * all.Coins / days, 1.0 * all.Boosters / days);
    std::puts("Rewards:");
    for (const auto& [name, gift] : record.Gifts)
        std::printf("  %d times %s\n", gift.Times, name.Text());
}

void ReportScreens(const Record& record) {
    std::puts("Screens met:");
    for (const auto& [screen, times] : record.Screens)
        std::printf("  %d times %s\n", times, screen.Text());
}

} // namespace Lexmoor::Autoplay
