#pragma once
// What all event icons of the home page have in common: their place, taps, a small movement now and then
// while nothing else happens, and a tick each second. UICtrlIconBase.h has an example.
#include "home/HomeIcons.h"
#include "home/UIViewIcon.h"
#include "ui/core/UICtrlBase.h"

namespace home {

class HomeIcon : public ui::Shows<HomepageIconInfo> {
 public:
  // --- what an icon overrides ---
  virtual void OnInit() {}      // once
  virtual void SpanTick() {}    // as it comes into view, and once a second: its countdown
  virtual void OnClickBtn() {}  // only while it is available
  // The clips of Root_animation with which it moves, in turn; none: it is quiet.
  virtual std::vector<std::string> IdleAnimBox() const { return {"ui_anim_icon_idle"}; }

  bool IsAvailable = true;
  const HomepageIconInfo& IconInfo() const { return m_data; }
  UIViewIcon& IconView() const;
  void DynamicDestroy() const;  // its event is over
  void SetSiblingIndex(int index);

  // --- the one at its side that catches the eye is larger, before rays of light ---
  bool HasPrize() const;  // that can be taken now
  bool EndsToday() const;
  void Shine(bool isShining);
  bool IsShining() const { return m_isShining; }

  // --- idle movements ---
  void StartAnim();  // after a first wait
  void PauseAndResetAni();

  void InitCtrl() override;
  void OnEnd() override;

 protected:
  void ShowCountDown(double seconds) { IconView().ShowTime(seconds); }
  // What waits there; none at 0, and below it something new.
  void ShowRedPoint(int count, bool hasPrize = true);

 private:
  void OnCollectIconEffectPassed(bool isToCome);
  void GatherParts();

  engine::CancelSource m_idle;
  engine::Ref<engine::Node> m_body, m_rays;  // the first holds all there is to see
  bool m_isPrizeWaiting = false, m_isShining = false;
};

}  // namespace home
