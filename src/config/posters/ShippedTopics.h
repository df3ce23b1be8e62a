#pragma once
// Remote settings that come with the content: content/settings/RemoteTopics.json holds, by topic, what
// differs from the posters' defaults. They hold until a server answers.
#include "config/posters/PosterBase.h"
#include "engine/content/Content.h"

namespace config {

class ShippedTopics : public RemoteTopics {
 public:
  const engine::Json* GetTopic(std::string_view posterName) override;

 private:
  struct File {
    static constexpr std::string_view Folder = "settings/";
    static std::shared_ptr<const File> Decode(std::string_view name, std::string_view bytes);
    engine::Json topics;
  };
  engine::Asset<File> m_file;
};

}  // namespace config
