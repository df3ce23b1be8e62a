/*
 * Shows the gate of a chamber with a hollow for each animal to be found. AttachSlot shuts the door
 * and copies which hollows are filled; after that, an animal first reserves its hollow through
 * GetAvailableSlotByConfigID and appears there with Fill. The door can then be opened by OpenDoor.
 */
#include "events/digging/UIItemTempleDiggingTopPart.h"

#include <algorithm>

#include "app/device/AudiosManager.h"
#include "assets/AssetManager.h"
#include "ui/core/GUIManager.h"

namespace events {
namespace {

constexpr const char *kDoorOpens = "ui_anim_TempleDigging_door",
                     *kDoorShut = "ui_anim_TempleDigging_door_reset";
constexpr int kArriveAudio = 711;

}  // namespace

void UIItemTempleDiggingTopPart::AttachSlot(const TempleDiggingMapTableData& stage) {
  Clear();
  // The same gate serves one stage after another, so a door opened earlier has to be shut again.
  Door->Play(kDoorShut);
  m_places = ui::GUIManager::Instance().AddUIItem<UIItemTempleDiggingTopSlot>(stage.PrefabName,
                                                                              StageSlotRoot_rect.Get());
  if (!m_places) return;
  m_places->GetNode().SetLocalPosition({});
  m_places->GetNode().SetLocalScale(1);
  // A copy, since hollows are reserved here while their animals are still on the way.
  for (const auto& slot : TempleDiggingActivityData::Instance().gateSlots.List())
    m_slots.push_back({slot->treasureConfigID, slot->isOccupied});
  for (size_t i = 0; i < m_places->AllTreasurePos.size(); ++i) {
    const UIItemTempleDiggingTreasurePos& place = *m_places->AllTreasurePos[i];
    // A template may have more hollows than the stage has slots: with three hollows and two slots,
    // the third is hidden.
    const bool isThere = i < m_slots.size();
    place.Root()->SetActive(isThere);
    const auto* row =
        isThere ? config::GameTable::TempleDiggingTreasureTableAsset.Lookup(m_slots[i].treasureId) : nullptr;
    if (!row) continue;
    place.Hollow->sprite = place.GateTreasure_img->sprite = assets::AssetManager::LoadSprite(row->SpriteName);
    place.GateTreasure_img.SetActive(m_slots[i].isTaken);
    place.HitEffectObj.SetActive(false);
  }
}

void UIItemTempleDiggingTopPart::Clear() {
  if (m_places) m_places->Recycle();
  m_places = nullptr;
  m_slots.clear();
}

void UIItemTempleDiggingTopPart::Recycle(float delay) {
  Clear();
  UIItemBase::Recycle(delay);
}

UIItemTempleDiggingTreasurePos* UIItemTempleDiggingTopPart::GetAvailableSlotByConfigID(int treasureId) {
  const auto slot = std::ranges::find_if(
      m_slots, [=](const Slot& one) { return one.treasureId == treasureId && !one.isTaken; });
  const size_t index = size_t(slot - m_slots.begin());
  if (slot == m_slots.end() || !m_places || index >= m_places->AllTreasurePos.size()) return nullptr;
  // Reserved at once, not on arrival, so that two animals of one kind flying together get
  // different hollows.
  slot->isTaken = true;
  return m_places->AllTreasurePos[index].get();
}

void UIItemTempleDiggingTopPart::Fill(const UIItemTempleDiggingTreasurePos& place) {
  app::AudiosManager::Instance().PlayOneShot(kArriveAudio);
  place.GateTreasure_img.SetActive(true);
  place.HitEffectObj.SetActive(true);
}

// Hands back the length of the animation, for the caller to wait.
float UIItemTempleDiggingTopPart::OpenDoor() { return Door->Play(kDoorOpens); }

}  // namespace events
