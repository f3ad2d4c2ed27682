#pragma once

// What is told at the end of a run. tools/endure reads it.

namespace Lexmoor::Autoplay {

struct Record;

void ReportFrames(const Record& record);
/// The popups that nobody asked for, and the tutorials.
void ReportPopups(const Record& record);
/// What the player earned a day by each source, and how often.
void ReportGifts(const Record& record, int days);
void ReportScreens(const Record& record);

} // namespace Lexmoor::Autoplay
