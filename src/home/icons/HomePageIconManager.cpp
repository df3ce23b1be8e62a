#include "home/icons/HomePageIconManager.h"

#include <algorithm>
#include <functional>
#include <map>

#include "engine/base/Guard.h"
#include "home/GameEntryManager.h"
#include "home/icons/HomeIcon.h"
#include "home/icons/HomePageIconTable.h"
#include "home/icons/UICtrlCollectAnimMask.h"
#include "minigames/house/StoryMiniGameManager.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"
#include "ui/popups/UIPopDefinitionEnum.h"

namespace home {
namespace {

using core::EventDispatcher;
using Infos = HomePageIconManager::Infos;

enum class Place { Left, Right, Merge };

Place PlaceOf(const HomepageIconInfo& info) {
  if (HomePageIconManager::IsMergeHomePageIcon(info.Type)) return Place::Merge;
  return info.IsLeft() ? Place::Left : Place::Right;
}

bool IsMetBeforeLevels(const HomepageIconInfo& info) {
  using enum enIconType;
  return info.Type == enStreak || info.Type == enUltimate || info.Type == enSuperCards;
}

bool SaysGoodbye(const HomepageIconInfo& info) { return HomePageIconManager::Instance().IsOver(info.Type); }

// The place behind home is to be seen.
void MakeWay(Infos& infos) {
  constexpr ptrdiff_t kEnough = 4;
  if (std::ranges::count_if(infos, std::not_fn(IsMetBeforeLevels)) < kEnough) return;
  std::erase_if(infos, [](const auto& info) { return IsMetBeforeLevels(info) && !SaysGoodbye(info); });
}

bool IsHigherUp(const HomepageIconInfo& a, const HomepageIconInfo& b) { return a.Order < b.Order; }

// Nothing else leads back to a house that he has begun.
bool KeepsItsPlace(const HomepageIconInfo& info) {
  return SaysGoodbye(info) ||
         (info.Type == enIconType::enStoryMiniGame && minigames::StoryMiniGameManager::HasBegunHouse());
}

// Among equals the upper ones stay. New ones wait for the places of those that say goodbye.
void KeepForemost(Infos& infos) {
  std::stable_sort(infos.begin(), infos.end(), [](const HomepageIconInfo& a, const HomepageIconInfo& b) {
    if (KeepsItsPlace(a) != KeepsItsPlace(b)) return KeepsItsPlace(a);
    return a.Priority != b.Priority ? a.Priority > b.Priority : IsHigherUp(a, b);
  });
  const size_t room = HomePageIconManager::SingleSideIconMaxTall;
  if (infos.size() > room) infos.resize(room);
}

}  // namespace

void CollectIconHelper::OnSettleEnd() const {
  EventDispatcher::Notify(event::OnCollectIconSettleEnd, IconType);
}

void HomePageIconManager::RegisterAll(const std::vector<RegisteredIcon>& icons) {
  const bool isPurchaseMode = player::User::Instance().IsPurchaseMode();
  m_allIconInfos.clear();
  m_curStateIconInfos.clear();
  m_over.clear();
  for (const RegisteredIcon& icon : icons) Register(icon, isPurchaseMode);
  std::stable_sort(m_allIconInfos.begin(), m_allIconInfos.end(), IsHigherUp);
}

void HomePageIconManager::Register(const RegisteredIcon& icon, bool isPurchaseMode) {
  const enIconType type = icon.manager->IconType();
  const HomePageIconData* row = config::GameTable::HomePageIconTableAsset.Lookup(int(type));
  if (!row || row->GetOrder(isPurchaseMode) < 0) return;
  HomepageIconInfo info{.Type = type,
                        .PrefabName = row->PrefabName,
                        .Order = row->GetOrder(isPurchaseMode),
                        .Priority = row->GetPriority(isPurchaseMode),
                        .PosSymbol = row->GetPosSymbol(isPurchaseMode),
                        .CD = row->GetCD(isPurchaseMode),
                        .WaitingTime = row->GetRefreshWaitTime(isPurchaseMode),
                        .IconHelper = icon.manager,
                        .Open = icon.open};
  if (icon.collectManager) {
    info.CollectHelper = icon.collectManager->CollectIconHelper();
    engine::Guarded("icon data", [&] { icon.collectManager->OnInitIconData(); });
  }
  m_allIconInfos.push_back(std::move(info));
}

const Infos& HomePageIconManager::GetCurStateIconInfos() {
  std::map<Place, Infos> places;
  m_curStateIconInfos.clear();
  for (const HomepageIconInfo& info : m_allIconInfos) {
    if (IsOver(info.Type) || (info.Priority >= 1 && IconShouldShow(info)))
      places[PlaceOf(info)].push_back(info);
  }
  for (auto& [place, infos] : places) {
    MakeWay(infos);
    KeepForemost(infos);
    m_curStateIconInfos.insert(m_curStateIconInfos.end(), infos.begin(), infos.end());
  }
  std::stable_sort(m_curStateIconInfos.begin(), m_curStateIconInfos.end(), IsHigherUp);
  return m_curStateIconInfos;
}

const HomepageIconInfo* HomePageIconManager::InfoOf(enIconType type) const {
  auto at = std::ranges::find(m_allIconInfos, type, &HomepageIconInfo::Type);
  return at == m_allIconInfos.end() ? nullptr : &*at;
}

// An event that fails to answer has no icon; the others still do.
bool HomePageIconManager::IconShouldShow(const HomepageIconInfo& info) {
  bool isActive = false;
  if (info.Order >= 0 && info.IconHelper) {
    engine::Guarded("icon", [&] { isActive = info.IconHelper->CheckIconActive(); });
  }
  return isActive;
}

bool HomePageIconManager::IsActiveInHomePageGroup(enIconType type) const {
  return std::ranges::find(m_curStateIconInfos, type, &HomepageIconInfo::Type) != m_curStateIconInfos.end();
}

int HomePageIconManager::CountActiveIconsOnSide(int posSymbol, enIconType excludeType) const {
  return int(std::ranges::count_if(m_allIconInfos, [&](const HomepageIconInfo& info) {
    return info.Type != excludeType && info.PosSymbol == posSymbol && !IsMergeHomePageIcon(info.Type) &&
           !IsMetBeforeLevels(info) && IconShouldShow(info);
  }));
}

bool HomePageIconManager::HasAvailableSlotForIcon(enIconType type) const {
  const HomepageIconInfo* info = InfoOf(type);
  return info && CountActiveIconsOnSide(info->PosSymbol, type) < SingleSideIconMaxTall;
}

bool HomePageIconManager::IsMergeHomePageIcon(enIconType type) {
  switch (type) {
    case enIconType::enMergeRushActivity:
    case enIconType::enMerge3Activity:
    case enIconType::enMerge2Locked:
    case enIconType::enMerge3Locked:
    case enIconType::enMerge5Activity:
    case enIconType::enMerge5Locked:
    case enIconType::enMerge4Activity:
    case enIconType::enMerge4Locked:
      return true;
    default:
      return false;
  }
}

HomeIcon* HomePageIconManager::CreateIcon(const HomepageIconInfo& info, engine::Node* attachPoint) const {
  return info.Open && (IsOver(info.Type) || IconShouldShow(info)) ? info.Open(attachPoint, info) : nullptr;
}

void HomePageIconManager::OnDynamicConservativeCheck(bool open, enIconType type) {
  const HomepageIconInfo* info = InfoOf(type);
  if (!info || (open && !IconShouldShow(*info))) return;
  EventDispatcher::Notify(event::OnHomePageIconDynamicChange, open, type);
}

void HomePageIconManager::OnEventOver(enIconType type) {
  if (IsActiveInHomePageGroup(type) && m_over.insert(type).second)
    EventDispatcher::Notify(event::OnHomePageIconOver);
}

void HomePageIconManager::ClearAllIconUI() { EventDispatcher::Notify(event::OnRefreshAllIconState); }

void HomePageIconManager::RefreshIcons() {
  ClearAllIconUI();
  for (const HomepageIconInfo& info : Infos(GetCurStateIconInfos())) {
    if (info.CollectHelper) {
      engine::Guarded("icon data", [&] { info.CollectHelper.CollectMgr->OnInitIconData(); });
    }
    EventDispatcher::Notify(event::OnHomePageIconDynamicChange, true, info.Type);
  }
}

void HomePageIconManager::OnGameSuccess() {
  if (!GameEntryManager::IsOfLevels(GameEntryManager::Instance().LastGameType)) return;
  for (const HomepageIconInfo& info : m_allIconInfos) {
    if (!info.CollectHelper) continue;
    engine::Guarded("icon gain", [&] {
      if (info.CollectHelper.CollectMgr->IsCollecting()) info.CollectHelper.CollectMgr->SyncRealData();
    });
  }
}

// The level in which the game was closed may have come before.
void HomePageIconManager::OnLogin2Main() {
  const GameEntryManager& entry = GameEntryManager::Instance();
  OnBack2Main(entry.LastGameType, entry.LastGameState);
}

void HomePageIconManager::OnBack2Main(config::LevelGroupType levelType, EnLastGameState gameState) {
  for (const HomepageIconInfo& info : m_allIconInfos) {  // nothing flies to those that have no room
    if (!info.CollectHelper || IsActiveInHomePageGroup(info.Type)) continue;
    engine::Guarded("icon without room", [&] { info.CollectHelper.CollectMgr->SyncTempData(); });
  }
  const bool isDue =
      gameState == EnLastGameState::Success && GameEntryManager::IsOfLevels(levelType) && IsCollectDue();
  if (isDue) {
    ui::AutoPopConfig run = ui::AutoPopUIManager::CreateConfig<UICtrlCollectAnimMask>(
        ui::UIPopDefinitionEnum::MAIN_ICON_COLLECT_EFFECT);
    run.BlockRaycast = false;
    ui::AutoPopUIManager::Instance().OpenUI(std::move(run));
  }
  EventDispatcher::Notify(event::OnCollectIconEffectPassed, isDue);
}

bool HomePageIconManager::IsCollectDue() const {
  return std::ranges::any_of(m_allIconInfos, [](const HomepageIconInfo& info) {
    return info.CollectHelper && IconShouldShow(info) &&
           info.CollectHelper.CollectMgr->CurrentCollectNum() > 0;
  });
}

void HomePageIconManager::OnLoginBatchCompensation() {
  for (const HomepageIconInfo& info : m_allIconInfos) {
    if (!info.CollectHelper) continue;
    engine::Guarded("icon compensation", [&] { info.CollectHelper.CollectMgr->LoginCompensation(); });
  }
}

}  // namespace home
