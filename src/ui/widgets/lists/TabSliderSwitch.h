#pragma once
// Something that is on or off, with a knob that slides from one side to the other.
//
//   uiview->Notice->Init(isOn, EnSliderType::Notification, [](bool on, EnSliderType) { SetNotice(on); });
#include <functional>
#include <string>

#include "engine/motion/Animation.h"
#include "ui/widgets/GUIButton.h"

namespace ui {

enum class EnSliderType { Music, Sound, Vibrate, Notification };

class TabSliderSwitch : public engine::Component {
 public:
  enum class State { On, Off, Changing };
  using ChangedAct = std::function<void(bool on, EnSliderType type)>;

  static constexpr const char *DEFAULT_TO_ON_CLIP_NAME = "ui_anim_common_switch_2_on",
                              *DEFAULT_TO_OFF_CLIP_NAME = "ui_anim_common_switch_2_off";

  engine::Ref<engine::Animation> Root_ani;  // plays the change; without it the knob jumps
  engine::Ref<engine::Node> On_obj, Off_obj;
  engine::Ref<engine::RectTransform> Slider_rect;
  engine::Ref<GUIButton> Btn;
  FIELDS(Root_ani, On_obj, Off_obj, Slider_rect, Btn)

  // `changedAct` hears of changes by a tap, when they are complete.
  void Init(bool on, EnSliderType type, ChangedAct changedAct,
            std::string toOnClipName = DEFAULT_TO_ON_CLIP_NAME,
            std::string toOffClipName = DEFAULT_TO_OFF_CLIP_NAME, float offPosX = -83.5f,
            float onPosX = 71.2f);
  void SetTabState(bool isOn);  // at once
  void Switch();                // as a tap does
  void OnQuit();                // calls nobody any more
  State MainState() const { return m_mainState; }
  EnSliderType MyState = EnSliderType::Music;  // what it stands for

  void OnFixed() override;

 private:
  void Arrive();

  State m_mainState = State::On;
  bool m_target = false;
  float m_timeLeft = 0;  // of the clip
  ChangedAct m_changedAct;
  std::string m_toOnClipName, m_toOffClipName;
  float m_offPosX = 0, m_onPosX = 0;
};

}  // namespace ui
