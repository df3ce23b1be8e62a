/*
 * Fetches a text and then a picture in one coroutine and puts each into its target, if that is
 * set. RunDemo cancels the run before it starts another. A failed download is logged and the run
 * goes on; a cancelled wait leaves Run by the exception caught at its end.
 */
#include "core/http/RemoteDownloadDemo.h"

#include "core/http/RemoteDownloadModule.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextGraphic.h"

namespace core {

void RemoteDownloadDemo::OnStarted() {
  if (m_RunOnStart) RunDemo();
}

void RemoteDownloadDemo::RunDemo() {
  // Cancelled before the new token is taken, so that it meets the earlier run, not the one about
  // to start.
  m_run.Cancel();
  Run(m_run.Token()).Start();
}

engine::Task<> RemoteDownloadDemo::Run(engine::CancelToken run) {
  try {
    DownloadOptions options;
    if (!m_TextUrl.empty()) {
      options.SubDirectory = "demo/text";
      auto text = co_await RemoteDownloadModule::DownloadTextAsync(m_TextUrl, options, run);
      std::string message =
          text.Success ? engine::Format("Text downloaded. FromCache={0}\n{1}", text.FromCache, text.Text)
                       : "Text download failed: " + text.Error;
      engine::LogInfo(message);
      if (m_OutputText) m_OutputText->text = message;
    }
    if (!m_ImageUrl.empty()) {
      options.SubDirectory = "demo/image";
      auto image = co_await RemoteDownloadModule::DownloadSpriteAsync(m_ImageUrl, options, run);
      // After a failure the target keeps the picture it had.
      if (image.Success && m_TargetImage) m_TargetImage->sprite = image.Sprite;
      engine::LogInfo(image.Success ? engine::Format("Image downloaded. FromCache={0}, Path={1}",
                                                     image.FromCache, image.LocalPath)
                                    : "Image download failed: " + image.Error);
    }
  } catch (const engine::Cancelled&) {
    engine::LogInfo("Remote download demo canceled.");
  }
}

}  // namespace core
