#include "areas/UICtrlAreasBuildVideo.h"

#include "app/device/AudiosManager.h"
#include "areas/AreaEvents.h"
#include "areas/AreaScene.h"
#include "areas/MiniBuildManager.h"
#include "engine/loop/Time.h"
#include "home/HomepageManager.h"
#include "home/UICtrlTab.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace areas {
namespace {

using core::EventDispatcher;
using home::EnTabTag;
using home::UICtrlTab;

constexpr float kFilmSpeed = 1.7f;
constexpr float kEmptyPlace = 0.7f;  // is seen so long before the first task begins
constexpr float kFinishedPlace = 2;
constexpr int kEndAudio = 158;

}  // namespace

void UICtrlAreasBuildVideo::OnShow() {
  EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  if (!m_data.AreasId) m_data.AreasId = player::User::Instance().MiniBuildCurAreasId;
  uiview->StarAnim.SetActive(false);
  AreaScene::Instance().ShowUnbuilt(m_data.AreasId);
  UICtrlTab::PlayTabIconHideAnimation([] {});  // before home is reached: no pop-up comes meanwhile
  EventDispatcher::Notify(home::event::OnTabPageChange, EnTabTag::enHome);
  PlayFilm(Alive()).Start();
}

// Each task begins at its time, whether the one before has ended or not.
engine::Task<> UICtrlAreasBuildVideo::PlayFilm(engine::CancelToken) {
  AreaScene& scene = AreaScene::Instance();
  co_await engine::Seconds(kEmptyPlace);
  const double start = engine::Time::Scaled();
  std::vector<engine::Task<>> buildings;
  for (const MiniBuildTaskConfigData& task :
       MiniBuildManager::Instance().GetReViewBuildListByAreasId(m_data.AreasId)) {
    const double due = start + task.Cfg->SpinePlayWaitTime / kFilmSpeed;
    auto isDue = [due] { return engine::Time::Scaled() >= due; };
    co_await engine::Until(isDue);
    buildings.push_back(scene.PlaySpineBuildAnim(*task.Cfg, kFilmSpeed));
  }
  for (engine::Task<>& building : buildings) co_await building;
  scene.PlaySendBackAnima();
  app::AudiosManager::Instance().PlayOneShot(kEndAudio);
  uiview->StarAnim.SetActive(true);
  if (m_data.VideoOpenType == VideoOpenType::View) co_return;
  co_await engine::Seconds(kFinishedPlace);
  Destroy();
}

void UICtrlAreasBuildVideo::OnEnd() {
  AreaScene::Instance().ShowCurrentArea();
  if (m_data.VideoOpenType == VideoOpenType::View) {
    EventDispatcher::Notify(home::event::OnTabPageChange, EnTabTag::enAreas);
  } else {
    MiniBuildManager::Instance().OfferNextArea();
  }
  UICtrlTab::PlayTabIconShowAnimation([] {  // who has watched a finished place is back in the list of places
    if (home::HomepageManager::Instance().IsHomePage())
      EventDispatcher::Notify(ui::event::AutoUIPopCheckRestart);
  });
  EventDispatcher::Notify(event::MiniBuildAreasFinishAnimEnd);
  player::User::Instance().CheckPopPraiseWindow();
}

}  // namespace areas
