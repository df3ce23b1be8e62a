#include "level/praise/InLevelEmotionHintManager.h"

#include "assets/ResourcePool.h"
#include "board/BoardEvents.h"
#include "board/effects/EffectType.h"
#include "board/TiledMap.h"
#include "board/view/TiledMapMono.h"
#include "config/GameTable.h"
#include "engine/base/Format.h"
#include "engine/motion/Animation.h"
#include "engine/text/TextRenderer.h"

namespace level {
namespace {

using app::EventDispatcher;
using board::EffectType;
using board::Level;
using engine::On;

struct Words {
  EmotionHintType type;
  int textId;
  const char* prefab;
};
constexpr Words kWords[] = {{EmotionHintType::Perfect, 912200, "EmotionGreatPrefectItem"},
                            {EmotionHintType::Great, 912201, "EmotionGreatPrefectItem"},
                            {EmotionHintType::Lucky, 912202, "EmotionLuckyItem"}};
constexpr float LUCKY_Y_OFFSET = 0.928f;
constexpr size_t kTypes = 5;

// How long it is seen; 0 where there is no screen.
float Show(EmotionHintType type, engine::Vec3 at) {
  const Words& words = *std::find_if(std::begin(kWords), std::end(kWords),
                                     [type](const Words& each) { return each.type == type; });
  board::TiledMapMono* view = Level().Map().Mono();
  engine::Node* item = view ? view->TakeEffect(words.prefab, at) : nullptr;
  if (!item) return 0;
  if (auto* text = item->GetInChildren<engine::TextRenderer>())
    text->text = config::GameTable::GetStr(words.textId);
  auto* animation = item->Get<engine::Animation>();
  const float seconds = animation ? animation->Play(words.prefab) : 0;
  assets::ResourcePool::Instance().Push(words.prefab, item, seconds);
  return seconds;
}

engine::Vec3 MiddleOfBoard() {
  const board::TiledMap& map = Level().Map();
  const engine::Vec3 first = map.GetTiled(map.BoardTopRow(), map.BoardLeftCol())->LocalPosition();
  const engine::Vec3 last = map.GetTiled(map.BoardBottomRow(), map.BoardRightCol())->LocalPosition();
  return (first + last) * 0.5f;
}

}  // namespace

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
}

bool InLevelEmotionHintManager::IsOn() const {
  return m_isEnabled && Level().GameState() != board::LevelPlayState::enSkipComplete;
}

void InLevelEmotionHintManager::TryShowHint(EmotionHintType type) {
  if (!IsOn() || m_currentHint) return;
  ++EmotionCounts[size_t(type)];
  m_currentHint.Start(Show(type, MiddleOfBoard()), [] {});
}

void InLevelEmotionHintManager::OnSpecialPairSetOff(int effectType) {
  if (EffectType(effectType) == EffectType::SuperSameColor) TryShowHint(EmotionHintType::Perfect);
  if (EffectType(effectType) == EffectType::SameColor) TryShowHint(EmotionHintType::Great);
}

void InLevelEmotionHintManager::OnSpecialPieceMade(int blockId, int guid, bool isBySwap) {
  if (isBySwap || !board::IsSameColor(blockId) || !IsOn()) return;
  ++EmotionCounts[size_t(EmotionHintType::Lucky)];
  m_pendingShowLuckyBlockers.push_back(guid);
}

void InLevelEmotionHintManager::OnOneStepHasStabled() {
  for (int guid : std::exchange(m_pendingShowLuckyBlockers, {})) {
    const board::Tiled* tiled = Level().Map().GetTiledByGUID(guid);
    const board::Blocker* bomb = tiled ? tiled->CanMoveBlocker : nullptr;
    if (!IsOn() || !bomb || !board::IsSameColor(bomb->Id())) continue;  // it has gone off, or fallen on
    Show(EmotionHintType::Lucky, tiled->LocalPosition() + engine::Vec3{0, LUCKY_Y_OFFSET, 0});
  }
}

std::string InLevelEmotionHintManager::GetResultESParam() const {
  std::string result;
  for (int count : EmotionCounts) result += (result.empty() ? "" : "|") + std::to_string(count);
  return result;
}

}  // namespace level
