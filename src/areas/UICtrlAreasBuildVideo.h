#pragma once
// The quick film of an area being built, from the first task to the last. After a finished area it ends by
// itself; one that the player asked for stays until it is closed. However it ends, home then looks as before.
//
//   UICtrlAreasBuildVideo::OpenUI({.AreasId = 2});
#include "ui/core/UICtrlBase.h"

namespace areas {

enum class VideoOpenType { AreasFinish, View };

struct UIAreasBuildVideo {
  int AreasId = 0;  // 0: the one that the player builds
  areas::VideoOpenType VideoOpenType = areas::VideoOpenType::View;
};

struct UIViewAreasBuildVideo : ui::UIViewBase {
  CLOSE_BUTTONS(SkipBtn);
  NODES(StarAnim);  // the end
};

class UICtrlAreasBuildVideo
    : public ui::UICtrlBase<UICtrlAreasBuildVideo, UIViewAreasBuildVideo, ui::Shows<UIAreasBuildVideo>> {
 private:
  void OnShow() override;
  void OnEnd() override;
  engine::Task<> PlayFilm(engine::CancelToken shown);
};

}  // namespace areas
