#pragma once
// The game doesn't use this yet.
// Fetches a text and a picture and shows them: tries the downloads out on a phone.
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
class TextGraphic;
}  // namespace engine

namespace core {

class RemoteDownloadDemo : public engine::Component {
 public:
  std::string m_TextUrl, m_ImageUrl;  // either may be empty
  engine::Ref<engine::Image> m_TargetImage;
  engine::Ref<engine::TextGraphic> m_OutputText;
  bool m_RunOnStart = false;
  FIELDS(m_TextUrl, m_ImageUrl, m_TargetImage, m_OutputText, m_RunOnStart)

  void RunDemo();  // again: gives up what it waits for

  void OnStarted() override;
  void OnDestroyed() override { m_run.Cancel(); }

 private:
  engine::Task<> Run(engine::CancelToken run);
  engine::CancelSource m_run;
};

}  // namespace core
