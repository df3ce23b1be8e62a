#pragma once
// A card of the areas' page: the picture and name of an area; of the current one how far it is built, and the
// way there; of a finished one its film.
#include "areas/MiniBuildTables.h"
#include "ui/core/GUIInfiniteScrollViewItem.h"
#include "ui/widgets/progress/ProgressBar.h"

namespace areas {

struct UIViewAreasItem : ui::UIViewBase {
  IMAGES(AreasPicture, AreaAsBuilt);
  TEXTS(Title, ProgressTxt_simple);
  PARTS(ui::ProgressBar, Progressbar_rec);
  NODES(Lock_obj, UnlockLoading_Obj, Done);
  PARTS(engine::RectTransform, Area, Ground);
  IMAGES(TitleGround);
  BUTTONS(PlayBtn);            // the film
  BUTTONS(CardBtn, BuildBtn);  // to building
};

class UICtrlAreasItem
    : public ui::UICtrlBase<UICtrlAreasItem, UIViewAreasItem, ui::GUIInfiniteScrollViewItemBase<>> {
 private:
  enum class MiniAreasStatus { Finish, Building, Lock };
  void RegisterEvent() override;
  void OnRefresh() override { RefreshAll(); }
  void RefreshSize(int index) override;
  bool TakesTaps() const override { return true; }

  void RefreshAll();
  static bool CanBuild(const MiniBuildAreasData* area);
  void ShowPicture(bool isFinished);
  engine::Task<> ShowAsBuilt(engine::Ref<UICtrlAreasItem> self);
  void GoBuild();
  void TryPlayAreasBuildVideo();
  void PlayFilm();
  engine::Task<> FetchFilm(engine::CancelToken shown);
  MiniAreasStatus Status() const;

  const MiniBuildAreasData* m_config = nullptr;
  struct Pictured {  // by AreaAsBuilt
    int areasId = 0, built = 0;
    uint32_t session = 0;  // of the chip that has the picture
    bool operator==(const Pictured&) const = default;
  };
  Pictured m_pictured;
};

}  // namespace areas
