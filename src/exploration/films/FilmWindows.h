#pragma once
// What a film shows over the land: conversations, letters, pictures that unfold, its button to skip it, and the picture
// book with which the first visit opens.
#include "engine/motion/Animation.h"
#include "engine/motion/Skeleton.h"
#include "exploration/land/LandEvents.h"
#include "ui/core/UICtrlBase.h"

namespace exploration {

// By their number in FogExplorationDialogTable.
struct FogDialog {
  static void Open(int dialogId, std::function<void()> end);  // which is called in any case
  static void PerformAll(int dialogId);  // the sounds and gestures of all its lines, without a word
};

struct FogStoryPageData {
  int Id = 0;
  std::function<void()> EndAction = {};  // once, however it ends
};

// A page that stays until the player has seen it. Who skips the film takes it away.
template <class TCtrl, class TView>
class FogStoryPageOf : public ui::UICtrlBase<TCtrl, TView, ui::Shows<FogStoryPageData>> {
 public:
  // `end` is called once in any case: one that lacks what it shows is over at once.
  static void Show(int id, std::function<void()> end) {
    const auto left = std::make_shared<std::function<void()>>(std::move(end));
    const auto endOnce = [left] {
      if (const auto call = std::exchange(*left, nullptr)) call();
    };
    if (TCtrl::UICtrl() || !TCtrl::OpenUI({id, endOnce})) endOnce();
  }

 protected:
  void RegisterEvent() override {
    this->AddEvent(event::OnFogStorySkipActionTriggered, ui::On<&FogStoryPageOf::DestroyImmediately>(this));
  }
  void OnEnd() override {
    if (const auto end = std::exchange(this->m_data.EndAction, nullptr)) end();
  }
  void LeaveAtOnce() { m_isEmpty = true; }  // there is nothing to show
  void Tick() override {
    if (m_isEmpty) this->DestroyImmediately();
  }

 private:
  bool m_isEmpty = false;
};

struct UIViewFogExplorationStoryLetter : ui::UIViewBase {
  CLOSE_BUTTONS(CloseBtn);  // the whole screen
  TEXTS(LetterContent);
  IMAGES(EnglishContentImg, BgImg);  // a drawn page in place of the text, where the language has one
};
class UICtrlFogExplorationStoryLetter
    : public FogStoryPageOf<UICtrlFogExplorationStoryLetter, UIViewFogExplorationStoryLetter> {
  void OnShow() override;
  std::string_view OpenClip() const override { return "ui_anim_UICtrlFogExplorationStoryLetter_open"; }
};

// On a picture that unfolds: "FogExplorationMapPointAnimation2" and its clips.
class FogExplorationMapPointAnimation : public engine::Component {
 public:
  engine::Ref<engine::Animation> Anim;
  std::string openClip, closeClip;
  FIELDS(Anim, openClip, closeClip)
};

struct UIViewFogExplorationMapPointAnimation : ui::UIViewBase {
  CLOSE_BUTTONS(CloseMask);
  NODES(MainRoot);
};
class UICtrlFogExplorationMapPointAnimation
    : public FogStoryPageOf<UICtrlFogExplorationMapPointAnimation, UIViewFogExplorationMapPointAnimation> {
  void OnShow() override;
  void OnClickClose() override;

  engine::Ref<FogExplorationMapPointAnimation> m_main;
  bool m_isOpenPlaying = false;
};

struct UIViewFogExplorationSkip : ui::UIViewBase {
  BUTTONS(SkipBtn_btn);
  NODES(TakesTaps);
};
class UICtrlFogExplorationSkip : public ui::UICtrlBase<UICtrlFogExplorationSkip, UIViewFogExplorationSkip> {
 public:
  void OnFilmOver();  // a tap that comes too late reaches nothing below

 private:
  void RegisterEvent() override;
  void OnShow() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override;
};

// A picture book. Its animation names the film with which the story goes on.
class FogExplorationOpeningStory : public engine::Component {
 public:
  engine::Ref<engine::Skeleton> SpineAnim;
  std::string PlayAnimName = "animation", OpeningStoryAudioName;
  FIELDS(SpineAnim, PlayAnimName, OpeningStoryAudioName)
};

struct UIViewFogExplorationOpeningStory : ui::UIViewBase {
  NODES(MainRoot);
  BUTTONS(SkipBtn_btn);
};
// Ends with its animation; without one, or without a film in it, at once.
class UICtrlFogExplorationOpeningStory
    : public FogStoryPageOf<UICtrlFogExplorationOpeningStory, UIViewFogExplorationOpeningStory> {
  void RegisterEvent() override;
  void OnShow() override;
  void OnEnd() override;
  bool TakesTaps() const override { return true; }
  bool AndroidBackPressed() override { return JumpToFilm(), true; }

  void JumpToFilm();
  void OnStoryEvent(engine::SkeletonEvent told);
  engine::Task<> ReadBook(engine::CancelToken shown);

  engine::Ref<FogExplorationOpeningStory> m_main;
  engine::Track m_trackEntry;
};

}  // namespace exploration
