#include "areas/AreaCelebration.h"

#include "areas/AreaContent.h"
#include "areas/UICtrlAreasBuildVideo.h"
#include "areas/UICtrlAreasFinish.h"
#include "player/User.h"
#include "ui/popups/AutoPopUIManager.h"

namespace areas {

constexpr float kCelebration = 3;

engine::Task<> CelebrateArea() {
  core::EventDispatcher::Notify(ui::event::AutoUIPopCheckPause);
  AreaContent::OnAreaDone();
  engine::Ref<UICtrlAreasFinish> joy = UICtrlAreasFinish::OpenUI();
  co_await engine::Seconds(kCelebration);
  if (joy) joy->Destroy();
  UICtrlAreasBuildVideo::OpenUI(
      {.AreasId = player::User::Instance().MiniBuildCurAreasId, .VideoOpenType = VideoOpenType::AreasFinish});
}

}  // namespace areas
