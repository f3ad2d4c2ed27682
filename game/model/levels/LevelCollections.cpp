/*
 * Holds the levels of the game's modes, and keeps the campaign's rows on disk in partitions. The
 * campaign starts in one of two ways: `HandleStandardLevels` takes all rows and writes the
 * partitions if the stored ones don't match, while `TryToInitLevelPartition` only reserves empty
 * slots, which `GetLevel` fills a partition at a time. The files with the hash and the count
 * decide whether the partitions may be used. When one can't be read, the rebuild callback is run
 * to supply the rows again.
 */
#include "game/model/levels/LevelCollections.h"

#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Numbers.h"
#include "framework/dependency/Service.h"

#include "engine/base/Files.h"

#include <fstream>

namespace Lexmoor {
namespace {

using Source = StandardLevelModelCollection::Source;

constexpr int kPartitionSize = StandardLevelModelCollection::PartitionSize;
/// A larger count in the file is damage.
constexpr int kLargestCount = 1'000'000;

int LevelIdOf(const AttrDic& row) { return row.GetValue("level_id").ToInt(); }

std::string CountPath(const Source& source) { return source.BasePath + "num.txt"; }
std::string HashPath(const Source& source) { return source.BasePath + "hash.txt"; }
std::string PartitionPath(const Source& source, int partition) {
    return source.BasePath + std::to_string(partition) + ".json";
}

/// Of a file that was cut short, the end of the line is missing.
std::string CountText(int count) { return std::to_string(count) + "\n"; }

/// How many levels the partitions hold; none unless they were made from this source.
std::optional<int> StoredCount(const Source& source) {
    // A missing hash file compares as unequal too, so it also leads to no count.
    if (source.BasePath.empty() || source.Hash.empty() || ReadWholeFile(HashPath(source)) != source.Hash)
        return {};
    const std::string text = ReadWholeFile(CountPath(source)).value_or("");
    const int count = ParseNumber<std::int32_t>(text.substr(0, text.find('\n'))).value_or(-1);
    // Writing the number out again must give the very same text. Of "250\n", a file cut to "25"
    // still parses, but lacks the line end and is refused.
    if (count < 0 || count > kLargestCount || CountText(count) != text)
        return {};
    return count;
}

/// The count vouches for the partitions: it goes first and comes last.
void ForgetCount(const Source& source) {
    // The file is often not there, which is no error here.
    std::error_code ignored;
    std::filesystem::remove(CountPath(source), ignored);
}

/// Without waiting for the disk, which would hold up the start: one that a power cut damages is made anew.
bool WritePartition(const std::string& path, const std::string& text) {
    std::ofstream file(path, std::ios::binary);
    file << text;
    // Closing flushes what is still buffered, so a full disk may only show now; the state is
    // checked after it.
    file.close();
    if (!file)
        Log::e("A local copy was not written: " + path);
    return file.good();
}

} // namespace

LevelModelCollection::LevelModelCollection(const AttrList& levelsInfo) {
    for (const Attr& entry : levelsInfo) {
        const AttrDic row = entry.AsDic();
        // Variants are numbered in the order of their rows, from 0. The first is built without
        // shared data, and its own is handed to the later ones.
        auto& variants = _levels[LevelIdOf(row)];
        variants.push_back(std::make_shared<LevelModel>(row, static_cast<int>(variants.size()), LevelIdOf(row),
                                                        variants.empty() ? nullptr : variants[0]->SharedData));
    }
}

std::shared_ptr<LevelModel> LevelModelCollection::GetLevel(int level, int modelIndex) const {
    const auto found = _levels.find(level);
    if (found == _levels.end())
        return nullptr;
    // The clamp needs at least one variant, which holds because the constructor adds a level only
    // together with a row. Of three variants, index 7 gives the one at 2.
    return found->second[std::clamp(modelIndex, 0, static_cast<int>(found->second.size()) - 1)];
}

int LevelModelCollection::NearestLevel(int level) const {
    if (_levels.empty())
        return level;
    const auto next = _levels.lower_bound(level);
    // With levels 3, 7 and 12, a request for 5 gives 7, and one for 20 wraps round to 3.
    return (next == _levels.end() ? _levels.begin() : next)->first;
}

int LevelModelCollection::GetNextModelIndexToPlay(int level, int currentIndex) const {
    const auto found = _levels.find(level);
    // Two variants alternate: after 0 comes 1, after 1 comes 0. An unknown level gives 0.
    return found != _levels.end() && currentIndex < std::ssize(found->second) - 1 ? currentIndex + 1 : 0;
}

std::shared_ptr<LevelModelShared> LevelModelCollection::GetLevelBaseData(int level) {
    const auto model = GetLevel(level, 0);
    return model ? model->SharedData : nullptr;
}

std::shared_ptr<LevelModel> StandardLevelModelCollection::GetLevel(int level) {
    if (level < LevelModel::kFirstLevelNumber)
        return nullptr;
    // Alternatives go first, so a level that has one needs no partition. The player is looked up
    // only if there are alternatives at all.
    if (const auto* player = _altLevels.empty() ? nullptr : FindService<PlayerModel>()) {
        const auto& alternatives = _altLevels[player->PlayerDynamicDifficulty];
        if (const auto found = alternatives.find(level); found != alternatives.end())
            return found->second;
    }
    // An empty slot is a level that hasn't been read yet. The count is checked again below,
    // because a rebuild may replace `_levels` with a list of another length.
    if (level <= GetNumOfLevels() && !_levels[level - 1] && !ReadLevelPartition(level))
        Rebuild();
    return level <= GetNumOfLevels() ? _levels[level - 1] : nullptr;
}

std::shared_ptr<LevelModelShared> StandardLevelModelCollection::GetLevelBaseData(int level) {
    const auto model = GetLevel(level);
    return model ? model->SharedData : nullptr;
}

void StandardLevelModelCollection::HandleStandardLevels(const AttrList& levelsInfo, const Source& source) {
    std::vector<std::shared_ptr<LevelModel>> levels;
    // The number is the row's place in the list, not its "level_id". `ReadLevelPartition` counts
    // the same way, so both routes give a row the same number.
    for (const Attr& row : levelsInfo)
        levels.push_back(std::make_shared<LevelModel>(row.AsDic(), 0, static_cast<int>(levels.size()) + 1));
    _levels = std::move(levels);
    _source = source;
    _rebuild = nullptr;
    // `StoredCount` also compares the hash, so files from the same source with the same count are
    // left alone.
    if (!source.BasePath.empty() && StoredCount(source) != GetNumOfLevels())
        WriteLevelPartitions(levelsInfo);
}

void StandardLevelModelCollection::HandleStandardAltLevels(const AttrList& levelsInfo) {
    _altLevels.clear();
    for (const Attr& row : levelsInfo) {
        const auto level = std::make_shared<LevelModel>(row.AsDic(), 0, LevelIdOf(row.AsDic()));
        // Of two rows with the same difficulty and level, `emplace` keeps the first.
        _altLevels[level->SharedData->Difficulty].emplace(level->Level, level);
    }
}

bool StandardLevelModelCollection::TryToInitLevelPartition(const Source& source, std::function<void()> rebuild) {
    const std::optional<int> count = StoredCount(source);
    if (!count)
        return false;
    // Only the number of levels is known now. The null slots tell `GetLevel` what it still has to
    // read.
    _levels.assign(*count, nullptr);
    _source = source;
    _rebuild = std::move(rebuild);
    return true;
}

std::string StandardLevelModelCollection::GetLevelPartitionBasePath(const std::string& contentName) {
    return Documents::PathOf(contentName + "_levels_v2_");
}

void StandardLevelModelCollection::WriteLevelPartitions(const AttrList& levelsInfo) const {
    // From here until the last line there is no count, so a write that stops halfway leaves
    // partitions that `StoredCount` refuses.
    ForgetCount(_source);
    const int count = levelsInfo.Count();
    for (int first = 0; first <= count; first += kPartitionSize) {
        // 250 rows go into three files, with 100, 100 and 50 rows.
        const AttrList rows(
            std::vector(levelsInfo.begin() + first, levelsInfo.begin() + std::min(first + kPartitionSize, count)));
        if (!WritePartition(PartitionPath(_source, first / kPartitionSize), Documents::ToJson(rows)))
            return;
    }
    if (Documents::TryWrite(HashPath(_source), _source.Hash))
        Documents::TryWrite(CountPath(_source), CountText(count));
}

bool StandardLevelModelCollection::ReadLevelPartition(int containedLevel) {
    // Level 250 lies in partition 249 / 100 = 2, and counting starts at 200, so that its first row
    // becomes 201. Level 100 is still in partition 0.
    const int partition = (containedLevel - 1) / kPartitionSize;
    int level = partition * kPartitionSize;
    try {
        // A missing file reads as an empty list, which then fails the check at the end.
        const Attr rows = Documents::FromJson(ReadWholeFile(PartitionPath(_source, partition)).value_or("[]"));
        for (const Attr& row : rows.IsList() ? rows.AsList() : AttrList()) {
            if (++level > GetNumOfLevels()) {
                Log::e(Format("Level Partition {0} contains level {1} when max level is {2}", partition, level,
                              GetNumOfLevels()));
                break;
            }
            if (!row.IsDic())
                return false;
            _levels[level - 1] = std::make_shared<LevelModel>(row.AsDic(), 0, level);
        }
    } catch (const Exception&) {
        return false;
    }
    // A partition that ends too early fails only for the levels it lacks: with rows up to 230, a
    // request for 220 succeeds and one for 250 doesn't.
    return level >= containedLevel;
}

void StandardLevelModelCollection::Rebuild() {
    // Taken out before it is called: `HandleStandardLevels` clears `_rebuild`, which would
    // otherwise destroy the callback while it runs. It also limits the rebuild to one attempt.
    const auto rebuild = std::exchange(_rebuild, nullptr);
    if (!rebuild)
        return;
    Log::b("Levels", "A partition is missing or damaged; they are made anew");
    // Otherwise `HandleStandardLevels` could find a matching hash and count, and keep the damaged
    // files.
    ForgetCount(_source);
    rebuild();
}

} // namespace Lexmoor
