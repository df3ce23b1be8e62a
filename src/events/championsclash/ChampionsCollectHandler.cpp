/*
 * Turns what special pieces do on the board into points for the run and into a queue of entries
 * for the banner. AddScore books the points at once, in the sums of the level and with Clash(),
 * while the queue only tells the banner what to show, so a slow banner loses no points. The
 * lollipop events open, feed and close one shared gain. OnLevelStart has to come before the first
 * of these events, since it clears the previous level and notes whether this one counts.
 */
#include "events/championsclash/ChampionsCollectHandler.h"

#include "app/LevelRecord.h"
#include "board/blockers/core/BlockerKinds.h"
#include "board/effects/EffectType.h"
#include "board/map/LevelContext.h"
#include "board/map/SpecialEvents.h"
#include "board/map/TiledMap.h"
#include "config/level/StoryLevels.h"
#include "core/utils/Random.h"
#include "events/championsclash/ChampionsClashActivityManager.h"
#include "level/RecordLevelData.h"

namespace events {
namespace {

using board::EffectType;
using engine::On;

constexpr int kLine = 10, kArea = 15, kSquare = 5;
constexpr int kOfIdleColorBomb = 5;  // that has reached nothing

// The buff raises a square from 5 to 10, both when it goes off alone and when it is left standing
// at the end. Combinations and squares made by a colour bomb keep their own numbers.
int SquareScore() { return board::Level().SuperCardBuff.SuperPropeller ? 2 * kSquare : kSquare; }

int ScoreOfEffect(EffectType type) {
  switch (type) {
    case EffectType::LineCrush:
      return kLine;
    case EffectType::AreaCrush:
      return kArea;
    case EffectType::SquareCrush:
      return SquareScore();
    case EffectType::SquareAndSquare:
      return 15;
    case EffectType::SquareLineCompose:
      return 20;
    case EffectType::LineLine:
      return 25;
    case EffectType::SquareAreaCompose:
      return 40;
    case EffectType::AreaLine:
      return 50;
    case EffectType::AreaAndArea:
      return 100;
    default:
      // Effects not listed give 0, and OnSpecialWentOff then leaves without an entry.
      return 0;
  }
}

// Of each piece that it reaches.
int ScoreOfColorBomb(EffectType type) {
  switch (type) {
    case EffectType::SameColorLine:
    case EffectType::SuperSameColorLine:
      return kLine;
    case EffectType::SameColorArea:
    case EffectType::SameColorAreaOnceBomb:
    case EffectType::SuperSameColorArea:
    case EffectType::SuperSameColorAreaOnceBomb:
      return kArea;
    case EffectType::SameColorSquare:
    case EffectType::SuperSameColorSquare:
      return kSquare;
    default:
      return 1;
  }
}

}  // namespace

ChampionsCollectHandler::ChampionsCollectHandler() {
  using core::EventDispatcher;
  EventDispatcher::AddListener(board::event::SpecialWentOff,
                               On<&ChampionsCollectHandler::OnSpecialWentOff>(this));
  EventDispatcher::AddListener(board::event::LollipopBegins,
                               On<&ChampionsCollectHandler::OnLollipopBegins>(this));
  EventDispatcher::AddListener(board::event::LollipopReaches,
                               On<&ChampionsCollectHandler::OnLollipopReaches>(this));
  EventDispatcher::AddListener(board::event::LollipopEnds,
                               On<&ChampionsCollectHandler::OnLollipopEnds>(this));
  EventDispatcher::AddListener(board::event::BonusSkipped,
                               On<&ChampionsCollectHandler::OnBonusSkipped>(this));
}

void ChampionsCollectHandler::OnLevelStart() {
  m_scoreQueue = {};
  m_baseScore = m_totalScore = 0;
  m_lollipopsAtWork = 0;  // of a level that was left they don't end
  m_isAccumulating = false;
  // Noted once, so the whole level is judged by how it began.
  m_isStall = Clash().IsSelfStall();
  // Comes after the sums are cleared, because GoOnWith puts the saved ones in their place.
  const auto* record = app::LevelRecord::Current().Interrupted();
  if (record && !m_isStall) GoOnWith(record->ChampionsClash);
}

// The opponent's id goes along so that GoOnWith can tell whether the same match is still on. With
// no opponent the record is empty.
ChampionsClashLevelScore ChampionsCollectHandler::OfLevel() const {
  const auto [self, other] = Clash().GetSelfAndOtherPlayer(Clash().CurStage());
  if (!other) return {};
  return {other.PlayerId(), self.GetScore(Clash().CurStage()), m_baseScore, m_totalScore};
}

void ChampionsCollectHandler::GoOnWith(const ChampionsClashLevelScore& score) {
  auto [self, other] = Clash().GetSelfAndOtherPlayer(Clash().CurStage());
  if (!other || other.PlayerId() != score.opponent) return;  // that stage is decided
  // The saved number is the stage's score as it stood, so it is put back whole. Going through
  // AddScore would multiply it and add it to what is there.
  self.GoBackTo(Clash().CurStage(), score.stageScore);
  m_baseScore = score.base;
  m_totalScore = score.total;
}

// On an empty queue the caller's entry is left as it was.
bool ChampionsCollectHandler::TryDequeueScoreEntry(ChampionsClashScoreEntry& entry) {
  if (m_scoreQueue.empty()) return false;
  entry = m_scoreQueue.front();
  m_scoreQueue.pop();
  return true;
}

// A house's levels cost no life, and can be played again and again.
bool ChampionsCollectHandler::NeedAddScore() const {
  // m_isStall is how the level began, IsSelfStall how things stand now, and either one stops the
  // points. So a level begun in a stall stays out even if the stall ends while it is played.
  return !config::IsStoryLevelNumber(board::Level().OpenLevel) && !m_isStall && Clash().IsActivityRunning() &&
         Clash().LogicChampionRemainTime() > 0 && !Clash().IsSelfStall();
}

// ---------------------------------------------------------------- what scores

void ChampionsCollectHandler::OnSpecialWentOff(int effectType, const board::Tiled* orign) {
  const int score = ScoreOfEffect(EffectType(effectType));
  if (score < 1 || !NeedAddScore()) return;
  // The points are booked before the entry is queued, so that the banner finds them in the score
  // when it takes the entry. With a multiplier of 2, an area with a line adds 50 to the base and
  // 100 to the total.
  AddScore(score);
  AddEntry(EntryType::SelfSingle, score, orign->Position());
}

void ChampionsCollectHandler::OnLollipopBegins(int /*effectType*/, const board::Tiled* orign) {
  // Counted even when nothing scores, because OnLollipopEnds counts down for each one regardless.
  ++m_lollipopsAtWork;
  // A second lollipop that begins while the first is at work joins its gain and its position on
  // the board.
  if (m_isAccumulating || !NeedAddScore()) return;
  m_isAccumulating = true;
  m_accumulateBaseScore = 0;
  m_accumulatePosition = orign->Position();
  AddEntry(EntryType::AccumulateStart, 0, m_accumulatePosition);
}

void ChampionsCollectHandler::OnLollipopReaches(int effectType, int cells, int /*hits*/) {
  // 8 cells reached with lines make 8 * 10 = 80. NeedAddScore isn't asked again: a gain that was
  // allowed to start may finish.
  const int score = cells * ScoreOfColorBomb(EffectType(effectType));
  if (!m_isAccumulating || score < 1) return;
  m_accumulateBaseScore += score;
  AddScore(score);
  AddEntry(EntryType::Accumulate, score, m_accumulatePosition);
}

void ChampionsCollectHandler::OnLollipopEnds() {
  // With two at work the first end only lowers the count to 1, and the second closes the gain. The
  // flag is cleared only when the count has run out, as the right side isn't evaluated before
  // that.
  if (--m_lollipopsAtWork > 0 || !std::exchange(m_isAccumulating, false)) return;
  AddEntry(EntryType::AccumulateEnd, m_accumulateBaseScore > 0 ? m_accumulateBaseScore : kOfIdleColorBomb,
           m_accumulatePosition);
}

// The special pieces that stand there count, and those that the moves left would have become.
void ChampionsCollectHandler::OnBonusSkipped() {
  if (!NeedAddScore()) return;
  // A limit below zero counts as no moves. The colour bomb's worth is drawn once, so all those on
  // the board get the same number.
  const int moves = std::max(0, board::Level().CurrentLevelLimit()),
            colorBomb = core::Utils::RandomRange(5, 25);
  // The moves left become lines and areas by turns, beginning with a line: 7 moves make 4 lines
  // and 3 areas, 4 * 10 + 3 * 15 = 85.
  int score = (moves / 2 + moves % 2) * kLine + moves / 2 * kArea;
  for (const auto& tiled : board::Level().Map().TiledArray()) {
    const board::Blocker* piece = tiled->IsValidTiled() ? tiled->CanMoveBlocker : nullptr;
    if (!piece || piece->IsDestroy()) continue;
    if (board::IsLineBlocker(piece->Id())) score += kLine;
    if (board::IsAreaBlocker(piece->Id())) score += kArea;
    if (board::IsSquareBlocker(piece->Id())) score += SquareScore();
    if (board::IsSameColor(piece->Id())) score += colorBomb;
  }
  // Booked as one sum with no entry queued, so nothing flies for it.
  AddScore(score);
}

// With all that has multiplied it.
void ChampionsCollectHandler::AddOtherScoreEntry(int score) {
  // The multiplier is 1 because the score is already final, and FinalScore must not raise it
  // again. The position stays empty, since the banner lets these start from a place of its own.
  m_scoreQueue.push({EntryType::OtherSingle, score, 1, {}});
}

// The only way in for the player's new points, so the three sums stay in step. 15 points at a
// multiplier of 2 add 15 to the base, 30 to the total and 30 to the run.
void ChampionsCollectHandler::AddScore(int score) {
  const int total = score * Clash().GetCurrentMultiplier();
  m_baseScore += score;
  m_totalScore += total;
  Clash().AddSelfScore(total);
}

void ChampionsCollectHandler::AddEntry(EntryType type, int score, engine::Vec3 position) {
  // The multiplier is taken now, so a later change doesn't alter a gain that waits in the queue.
  m_scoreQueue.push({type, score, Clash().GetCurrentMultiplier(), position});
  core::EventDispatcher::Notify(event::OnChampionsClashCheckGuideInGame);
}

}  // namespace events
