/*
 * Turns board events into words of praise and counts them by type. Pairs and struck skills go
 * through TryShowHint, which shows one word at a time in the middle of the board. Pieces born in a
 * cascade wait as guids until the board rests, and then get their word just above them. The
 * full-screen light runs beside this: a charged skill opens it, and its release, the end of the
 * level or OnShowAddFive closes it.
 */
#include "level/praise/InLevelEmotionHintManager.h"

#include "assets/AssetManager.h"
#include "assets/ResourcePool.h"
#include "board/effects/EffectType.h"
#include "board/map/BoardEvents.h"
#include "board/map/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "config/GameTable.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"
#include "engine/text/TextRenderer.h"

namespace level {
namespace {

using board::EffectType;
using board::Level;
using core::EventDispatcher;
using engine::On;

struct Praise {
  EmotionHintType type;
  int textId;
  const char *prefab, *sprite;
};
// Show reads the row it finds without a test, so each EmotionHintType needs one. Perfect and Great
// share a prefab and differ by text and sprite.
constexpr Praise kPraises[] = {
    {EmotionHintType::Perfect, 912200, "EmotionGreatPrefectItem", "emotion_up_perfect"},
    {EmotionHintType::Great, 912201, "EmotionGreatPrefectItem", "emotion_up_great"},
    {EmotionHintType::Electrify, 912203, "EmotionElectrifyItem", "emotion_up_electrify"},
    {EmotionHintType::Lucky, 912202, "EmotionLuckyItem", "emotion_up_lucky"}};
constexpr float LUCKY_Y_OFFSET = 0.928f;
// One more than the highest EmotionHintType, which is 4, so that a type can index EmotionCounts
// directly; no type uses slot 3.
constexpr size_t kTypes = 5;

// How long it is seen; 0 where there is no screen.
float Show(EmotionHintType type, engine::Vec3 at) {
  const Praise& praise = *std::find_if(std::begin(kPraises), std::end(kPraises),
                                       [type](const Praise& each) { return each.type == type; });
  board::TiledMapMono* view = Level().Map().Mono();
  engine::Node* item = view ? view->TakeEffect(praise.prefab, at) : nullptr;
  if (!item) return 0;
  if (auto* word = item->GetInChildren<engine::TextRenderer>())
    word->text = config::GameTable::GetStr(praise.textId);
  if (auto* image = item->GetInChildren<engine::SpriteRenderer>())
    image->sprite = assets::AssetManager::LoadSprite(praise.sprite, true);
  auto* animation = item->Get<engine::Animation>();
  // The animation is named after the prefab: EmotionLuckyItem plays ui_anim_EmotionLuckyItem. Its
  // length also sets when the item returns to the pool.
  const float seconds = animation ? animation->Play("ui_anim_" + std::string(praise.prefab)) : 0;
  assets::ResourcePool::Instance().Push(praise.prefab, item, seconds);
  return seconds;
}

// It may have fallen on from where it was born.
const board::Blocker* FindBornBomb(int guid) {
  const board::TiledMap& map = Level().Map();
  const board::Tiled* tiled = map.GetTiledByGUID(guid);
  // Follows the way pieces fall from the cell of birth and takes the first same-colour piece. The
  // step limit ends the walk even if cells lead back to one another.
  for (int steps = 0; tiled && steps < map.TiledCount(); ++steps, tiled = tiled->GetNextTiled()) {
    const board::Blocker* piece = tiled->CanMoveBlocker;
    if (piece && board::IsSameColor(piece->Id())) return piece;
  }
  return nullptr;
}

// Halfway between two opposite corners: (0, 0) and (8, -8) give (4, -4). Both corners must have a
// cell, since they are read without a test.
engine::Vec3 MiddleOfBoard() {
  const board::TiledMap& map = Level().Map();
  const engine::Vec3 first = map.GetTiled(map.BoardTopRow(), map.BoardLeftCol())->LocalPosition();
  const engine::Vec3 last = map.GetTiled(map.BoardBottomRow(), map.BoardRightCol())->LocalPosition();
  return (first + last) * 0.5f;
}

}  // namespace

// The round brackets make five zero counts. The switch is read once, here; End turns it off later.
InLevelEmotionHintManager::InLevelEmotionHintManager()
    : EmotionCounts(kTypes), m_isEnabled(Poster_InLvEmotionHint::Instance().Switch(false)) {
  EventDispatcher::AddListener(board::event::SpecialPairSetOff,
                               On<&InLevelEmotionHintManager::OnSpecialPairSetOff>(this));
  EventDispatcher::AddListener(board::event::SpecialPieceMade,
                               On<&InLevelEmotionHintManager::OnSpecialPieceMade>(this));
  EventDispatcher::AddListener(board::event::OneStepHasStabled,
                               On<&InLevelEmotionHintManager::OnOneStepHasStabled>(this));
  EventDispatcher::AddListener(board::event::LevelPassBeforeBonus,
                               On<&InLevelEmotionHintManager::OnLevelPassed>(this));
  EventDispatcher::AddListener(board::event::GameFailed, On<&InLevelEmotionHintManager::OnGameFailed>(this));
  EventDispatcher::AddListener(board::event::OnShowAddFive,
                               On<&InLevelEmotionHintManager::CloseFullScreen>(this));
}

InLevelEmotionHintManager::~InLevelEmotionHintManager() {
  EventDispatcher::RemoveListener(board::event::SpecialPairSetOff,
                                  On<&InLevelEmotionHintManager::OnSpecialPairSetOff>(this));
  EventDispatcher::RemoveListener(board::event::SpecialPieceMade,
                                  On<&InLevelEmotionHintManager::OnSpecialPieceMade>(this));
  EventDispatcher::RemoveListener(board::event::OneStepHasStabled,
                                  On<&InLevelEmotionHintManager::OnOneStepHasStabled>(this));
  EventDispatcher::RemoveListener(board::event::LevelPassBeforeBonus,
                                  On<&InLevelEmotionHintManager::OnLevelPassed>(this));
  EventDispatcher::RemoveListener(board::event::GameFailed,
                                  On<&InLevelEmotionHintManager::OnGameFailed>(this));
  EventDispatcher::RemoveListener(board::event::OnShowAddFive,
                                  On<&InLevelEmotionHintManager::CloseFullScreen>(this));
  CloseFullScreen();
}

bool InLevelEmotionHintManager::IsOn() const {
  return m_isEnabled && Level().GameState() != board::LevelPlayState::enSkipComplete;
}

void InLevelEmotionHintManager::End() {
  m_isEnabled = false;
  m_pendingShowLuckyBlockers.clear();
  CloseFullScreen();
}

// A word that comes while another is seen is dropped, neither queued nor counted. The experiment
// is not asked here, since struck skills are praised without it; the pairs' handler asks for
// itself.
void InLevelEmotionHintManager::TryShowHint(EmotionHintType type) {
  if (m_currentHint || Level().GameState() == board::LevelPlayState::enSkipComplete) return;
  ++EmotionCounts[size_t(type)];
  // The delay lasts as long as the word is seen and does nothing at its end: it is there to hold
  // back the next one.
  m_currentHint.Start(Show(type, MiddleOfBoard()), [] {});
}

void InLevelEmotionHintManager::OnUltimateCharged() {
  if (!m_fullScreenEffect) m_fullScreenEffect = EmotionFullScreenEffect::Show();
}
void InLevelEmotionHintManager::OnUltimateReleased() {
  CloseFullScreen();
  TryShowHint(EmotionHintType::Electrify);
}
void InLevelEmotionHintManager::CloseFullScreen() {
  if (m_fullScreenEffect) m_fullScreenEffect->Close();
  // Forgotten at once, so a further call does nothing and a new charge takes another light while
  // this one dies away.
  m_fullScreenEffect = nullptr;
}

void InLevelEmotionHintManager::OnSpecialPairSetOff(int effectType) {
  if (!m_isEnabled) return;
  if (EffectType(effectType) == EffectType::SuperSameColor) TryShowHint(EmotionHintType::Perfect);
  if (EffectType(effectType) == EffectType::SameColor) TryShowHint(EmotionHintType::Great);
}

// Pieces made by the player's own swap get no word. The count goes up here, at birth; the word
// follows in OnOneStepHasStabled.
void InLevelEmotionHintManager::OnSpecialPieceMade(int blockId, int guid, bool isBySwap) {
  if (isBySwap || !board::IsSameColor(blockId) || !IsOn()) return;
  ++EmotionCounts[size_t(EmotionHintType::Lucky)];
  m_pendingShowLuckyBlockers.push_back(guid);
}

void InLevelEmotionHintManager::OnOneStepHasStabled() {
  // The list is emptied before the loop, so a guid is handled once even if it gets no word.
  for (int guid : std::exchange(m_pendingShowLuckyBlockers, {})) {
    const board::Blocker* bomb = IsOn() ? FindBornBomb(guid) : nullptr;  // null: it has gone off
    // Goes past TryShowHint, so several can be seen at once and a word in the middle does not hold
    // them back.
    if (bomb) Show(EmotionHintType::Lucky, bomb->LocalPosition() + engine::Vec3{0, LUCKY_Y_OFFSET, 0});
  }
}

// Joined in the order of the types' numbers: one Perfect and two Lucky give 1|0|0|0|2.
std::string InLevelEmotionHintManager::GetResultESParam() const {
  std::string result;
  for (int count : EmotionCounts) result += (result.empty() ? "" : "|") + std::to_string(count);
  return result;
}

}  // namespace level
