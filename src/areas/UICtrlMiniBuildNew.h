#pragma once
// Here the player builds: home's buttons make way, and a marker floats over each task that can be built now.
// A tap pays it at once; what follows is only shown, so it may be left at any moment. Diamonds fly to the
// marker, the camera comes near, the building grows, a star flies from it to the progress bar, and when no marker
// is left the next ones come. A tap hurries all this.
#include <map>

#include "areas/MiniBuildManager.h"
#include "areas/UICtrlMiniBuildNewHand.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/core/UICtrlBase.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace areas {

struct UIViewMiniBuildNew : ui::UIViewBase {
  PARTS(engine::Animation, TopAniRoot, BottomAniRoot);  // slide in and out
  TEXTS(AreaName, ProgressText, BuildCurrencyCount, diamondCostTxt);
  PARTS(ui::ProgressBar, AreaProgress);
  PARTS(engine::RectTransform, Fill);     // of that
  BUTTONS(HalfRewardBtn_btn, RewardBtn);  // the gifts on their places along the bar
  BUTTONS(BackBtn, RapidBuildBtn);
  PARTS(engine::RectTransform, Content);  // the markers
  NODES(Lights);                          // the stars on their way to the bar
  NODES(MiniBuild_Pos);                   // where the diamonds come from
  PARTS(engine::CanvasGroup, Head);       // the area's name and the diamonds
  PARTS(engine::RectTransform, Bar);
  BUTTONS(HurryBtn);  // over all, while a building is looked at
};

class UICtrlMiniBuildNew : public ui::UICtrlBase<UICtrlMiniBuildNew, UIViewMiniBuildNew> {
 public:
  void PlayIconMoveAni(bool isIn);  // its top makes way for who speaks
  static bool IsPresenting();  // something was paid, and isn't seen yet: other news wait for MiniBuildAllSeen

 private:
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool TakesTaps() const override { return m_isIn; }
  bool AndroidBackPressed() override;

  static constexpr int kAreaFinishedText = 20505;

  // --- what lies over the scene ---
  void OnIntoUI();  // home's buttons are gone
  void SlideBottom(bool isIn);
  void RefreshCurrency();
  void RefreshRewardBoxes();
  void ShowProgress(int finished, bool isAnimated);
  void OnBackClicked();
  void OnRapidBuildClicked();
  engine::Task<> OfferLevels(int price, engine::CancelToken shown);

  // --- who lives there has something to say ---
  engine::Task<> Arrive(engine::CancelToken shown);
  // As it stands; 0: to who comes for the first time.
  engine::Task<> Talk(int buildId, engine::CancelToken shown);
  engine::Task<> TalkOfNews(engine::CancelToken shown);

  // --- the markers ---
  engine::Task<> ShowHands(engine::CancelToken shown);
  void PlaceHands();
  void GuideToFirstHand();
  void GuideBack();

  // --- a payment and what follows ---
  void OnBuildClicked(int buildId);
  engine::Task<> PresentBuilding(MiniBuildTaskConfigData task, engine::CancelToken shown);
  engine::Task<> PresentRest(TaskList tasks, engine::CancelToken shown);
  engine::Task<> FlyDiamonds(int buildId, int price, engine::CancelToken shown);
  void MakeRoom(bool isNear);  // only the bar stays over what grows
  engine::Task<> Watch(engine::Task<> scene, engine::CancelToken shown);  // unless the player is in a hurry
  engine::Task<> FlyLight(MiniBuildData task, engine::CancelToken shown);
  engine::Task<> EndBatch(engine::CancelToken shown);
  engine::Task<> OpenGift(MiniBuildManager::Gift gift, engine::CancelToken shown);

  std::map<int, engine::Ref<UICtrlMiniBuildNewHand>> m_hands;  // by BuildId
  std::vector<int> m_news;                                     // built since somebody last spoke
  int m_playing = 0;                                           // buildings that are paid and being shown
  int m_shownCount = 0;                                        // finished ones, as the bar says
  MiniBuildManager::Gift m_gift{};                             // to be opened when the last marker is gone
  bool m_isIn = false, m_isBottomIn = false, m_isHurried = false;
  bool m_isAreaFinished = false;  // the celebration follows
  bool m_isFirstVisit = false;    // nothing had been built before it
};

}  // namespace areas
