#pragma once
// A thing on the land: an obstacle, a gate, coins. It shows what the event's manager says of it; a tap asks its price, or
// picks it up. Once it is open the explorer comes and does her part, and it goes, or becomes what is left of it.
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animation.h"
#include "exploration/FogExplorationItemData.h"
#include "exploration/land/TapArea.h"
#include "exploration/things/FogExplorationItemPopWindow.h"

namespace exploration {

class FogExplorationItem : public engine::Component {
 public:
  engine::Ref<engine::SpriteRenderer> IconRenderer;
  engine::Ref<engine::Animation> ItemAnimation;
  engine::Ref<TapArea> Area;
  FIELDS(IconRenderer, ItemAnimation, Area)

  void InitItem(const FogExplorationItemData& item);
  const FogExplorationItemData& Item() const { return *m_item; }
  bool IsOpening() const { return m_isOpening; }

  void RefreshItem();    // as it is now: there or not, and its look
  void ShowPopWindow();  // its price, or what it waits for
  void ClosePopWindow(bool isWalking);
  void ShowHighlight(bool isOn);
  void ShowHide(bool isShown);     // by a film
  void PutPriceAway(bool isAway);  // while one plays
  void OnStage();                  // a part of it is paid
  void OnUnlocked();               // it is open
  engine::Vec3 Middle() const;     // of what is seen of it, in the land
  engine::Vec2 PriceOffset() const;  // from its foot
  bool HasPopWindow() const { return m_popWindow && m_popWindow->IsShown(); }

  void OnDestroyed() override;

 private:
  void OnClickItem();
  void PickUp();
  void PointAtIt();  // with its guide, if it has one
  void PlayFilm();
  bool OpensPopWindowItself() const;
  engine::Rect DrawnBounds() const;
  engine::Task<> Perform(bool isLast, engine::CancelToken alive);
  void PlayEffects();
  engine::Vec3 OnScreen() const;  // where its gift begins to fly

  const FogExplorationItemData* m_item = nullptr;
  engine::Ref<FogExplorationItemPopWindow> m_popWindow;
  bool m_isOpening = false;
};

}  // namespace exploration
