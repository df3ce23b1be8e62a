// The player's balls, the help for those who get nowhere, and the level that was left.
#include "core/DebugView.h"
#include "engine/base/Format.h"
#include "engine/files/Files.h"
#include "events/knockball/game/KnockBallItemConfig.h"
#include "events/knockball/KnockBallActivityManager.h"
#include "level/LevelManager.h"
#include "storage/Wire.h"

namespace events {

using core::EventDispatcher;
using engine::Files;

namespace {

// The first entry is also the base that HardLevelMagnification divides by, so the factors are 1, 3
// and 5; a base that does not divide the others would round them down.
constexpr int BallsPerWin[] = {1, 3, 5};  // by the level's difficulty
constexpr int StreakBonusBallsPerOpen = 5;

struct Tier {
  int balls, opens;  // from so many on: shots at the level, or tries of it
  float scale;
};
// Hardest first, because CurrentBallMomentumScale returns at the first match. When each shot takes
// a ball, 80 shots miss 100 but reach 75, which gives 1.1; in the other mode 3 tries give 1.05.
constexpr Tier kTiers[] = {{100, 5, 1.2f}, {75, 4, 1.1f}, {50, 3, 1.05f}};

// The level that was left, and when that was.
struct KnockBallResumeData {
  int levelId = 0, loopNum = 0;
  int shots = 0;  // of the run, until then
  std::string levelBytes;
};

struct KnockBallTower {
  KnockBallLevelData level;
  int shots = 0;
};

// The tags are the file's format and must agree with Decode. Giving a tag another meaning would
// misread snapshots that are already on the phone.
std::string Encode(const KnockBallResumeData& data) {
  std::string bytes;
  storage::Put(bytes, 1, data.levelId);
  storage::Put(bytes, 2, data.loopNum);
  storage::Put(bytes, 3, data.levelBytes);
  storage::Put(bytes, 4, data.shots);
  return bytes;
}

// Fields may come in any order, unknown tags are passed over, and an absent one keeps its default
// of 0 or empty.
KnockBallResumeData Decode(const std::string& bytes) {
  KnockBallResumeData data;
  storage::WireReader reader(bytes);
  for (storage::WireField field; reader.Next(field);) {
    if (field.tag == 1) storage::Take(field, data.levelId);
    if (field.tag == 2) storage::Take(field, data.loopNum);
    if (field.tag == 3) storage::Take(field, data.levelBytes);
    if (field.tag == 4) storage::Take(field, data.shots);
  }
  return data;
}

}  // namespace

// ---------------------------------------------------------------- balls

static int BallsOfLevel() {
  const size_t difficulty = size_t(level::LevelManager::Instance().Difficulty());
  // A negative difficulty turns into a huge size_t, so this one test catches both ends and falls
  // back to the first entry.
  return BallsPerWin[difficulty < std::size(BallsPerWin) ? difficulty : 0];
}

int KnockBallActivityManager::HardLevelMagnification() const { return BallsOfLevel() / BallsPerWin[0]; }

int KnockBallActivityManager::CollectedInLevel() { return WithBuffs(BallsOfLevel()); }

void KnockBallActivityManager::OnCollected(int balls) {
  // Both counts go up even if the level brought no balls, and before TryAutoPopUI, which looks at
  // the wins of this session.
  ++m_sessionPassCount;
  ++Data().user_level_number;
  if (balls < 1) return;
  AddBalls(balls);
  TryAutoPopUI();
}

bool KnockBallActivityManager::HasSpendableBalls() const {
  // A single ball is enough where shots are paid one by one; otherwise the whole price of a level
  // must be there: with a cost of 25, 24 balls count as none.
  return IsAutoPlayMode() ? BallCount() > 0 : LevelOpenCost() > 0 && BallCount() >= LevelOpenCost();
}

void KnockBallActivityManager::AddBalls(int count) {
  if (count <= 0) return;
  Data().ballCount += count;
  Data().tokens_earned += count;
  EventDispatcher::Notify(event::OnKnockBallBallCountChanged, BallCount());
}

// All or nothing: too few balls change nothing. A cost of 0 or less succeeds without touching the
// counts or telling listeners.
bool KnockBallActivityManager::TryConsumeBalls(int cost) {
  if (cost <= 0) return true;
  if (BallCount() < cost) return false;
  Data().ballCount -= cost;
  Data().tokens_used += cost;
  EventDispatcher::Notify(event::OnKnockBallBallCountChanged, BallCount());
  return true;
}

void KnockBallActivityManager::OnBallFired(int) {
  ++Data().streakBallsUsed;
  ++Data().use_number;
  // In the other mode the level was paid for when it began, so a shot is counted but takes nothing
  // from the player.
  if (IsAutoPlayMode()) TryConsumeBalls(1);
}

// ---------------------------------------------------------------- the same level again and again

void KnockBallActivityManager::NotifyLevelEntered(int levelId) {
  if (levelId != Data().streakLevelId) {
    ResetStreakProtection();
    Data().streakLevelId = levelId;
  }
  // The first try counts as 1, which is why CurrentLevelBonusBalls subtracts one: the first brings
  // 0 extra balls, the third 10.
  ++Data().streakOpenCount;
}

void KnockBallActivityManager::ResetStreakProtection() {
  Data().streakLevelId = Data().streakBallsUsed = Data().streakOpenCount = 0;
}

float KnockBallActivityManager::CurrentBallMomentumScale() const {
  for (const Tier& tier : kTiers) {
    if (IsAutoPlayMode() ? Data().streakBallsUsed >= tier.balls : Data().streakOpenCount >= tier.opens)
      return tier.scale;
  }
  return 1;
}

int KnockBallActivityManager::CurrentLevelBonusBalls() const {
  return IsAutoPlayMode() ? 0 : std::max(Data().streakOpenCount - 1, 0) * StreakBonusBallsPerOpen;
}

// ---------------------------------------------------------------- a level that was left

std::string KnockBallActivityManager::ResumeFilePath() {
  return Files::PersistentFolder() + "/knockball_resume.bytes";
}

void KnockBallActivityManager::SaveResumeSnapshot(int levelId, const KnockBallLevelData& level) const {
  if (!IsAutoPlayMode()) return;
  try {
    Files::Write(ResumeFilePath(), Encode({levelId, LoopNum(), Data().use_number, level.ToBytes()}));
    // Set after the write has succeeded, so that it names the snapshot that is really in the file.
    // If the write throws, both still belong to the one before.
    Data().shotsAtTower = Data().use_number;
  } catch (const std::exception& e) {
    KnockBallItemConfig::Assert(std::string("resume snapshot write failed: ") + e.what());
  }
}

static std::optional<KnockBallTower> ReadResumeSnapshot(int levelId, int loop) {
  try {
    const std::optional<std::string> bytes = Files::Read(KnockBallActivityManager::ResumeFilePath());
    if (!bytes) return {};
    const KnockBallResumeData data = Decode(*bytes);
    // A tower of another level or run is not handed out. One without items, below, counts as none
    // too.
    if (data.levelId != levelId || data.loopNum != loop) return {};
    KnockBallLevelData level = KnockBallLevelData::FromBytes(data.levelBytes);
    if (level.CountItems() > 0) return KnockBallTower{std::move(level), data.shots};
  } catch (const std::exception& e) {
    KnockBallItemConfig::Assert(std::string("resume snapshot read failed: ") + e.what());
  }
  return {};
}

bool KnockBallActivityManager::HasResumeSnapshot(int levelId) const {
  return IsAutoPlayMode() && ReadResumeSnapshot(levelId, LoopNum());
}

std::optional<KnockBallLevelData> KnockBallActivityManager::TryTakeResumeSnapshot(int levelId) {
  if (!IsAutoPlayMode()) return {};
  auto left = ReadResumeSnapshot(levelId, LoopNum());
  // Whatever does not fit this level and run is deleted, not just ignored; a mere question should
  // go to HasResumeSnapshot.
  if (!left) return ClearResumeSnapshot(), std::nullopt;
  const bool isLatest = left->shots == Data().shotsAtTower;  // another phone has a tower of its own
  // Saved at 40 shots and closed at 43, three balls come back and use_number is 40 again. A second
  // call finds a difference of 0, so the file may stay without paying twice.
  if (isLatest) TakeBack(Data().use_number - left->shots);
  return std::move(left->level);
}

// Undoes OnBallFired for the mode in which each shot costs a ball. AddBalls would not do: it would
// count the balls as earned and leave them as used.
void KnockBallActivityManager::TakeBack(int shots) {
  if (shots < 1) return;
  Data().use_number -= shots;
  Data().tokens_used -= shots;
  // The streak may have been reset since those shots, so it can hold fewer than are taken back.
  Data().streakBallsUsed = std::max(0, Data().streakBallsUsed - shots);
  Data().ballCount += shots;
  EventDispatcher::Notify(event::OnKnockBallBallCountChanged, BallCount());
}

void KnockBallActivityManager::TakeBackLostBalls() {
  // The level itself is dropped here; the call is for the balls alone. Asking first matters, as
  // TryTakeResumeSnapshot deletes a file that does not fit.
  if (HasResumeSnapshot(NextLevelId())) TryTakeResumeSnapshot(NextLevelId());
}

void KnockBallActivityManager::ClearResumeSnapshot() { Files::Delete(ResumeFilePath()); }

}  // namespace events
