/*
 * Answers for a topic from a single content file, which is loaded at the first question.
 */
#include "config/posters/ShippedTopics.h"

namespace config {

std::shared_ptr<const ShippedTopics::File> ShippedTopics::File::Decode(std::string_view name,
                                                                       std::string_view bytes) {
  return std::make_shared<const File>(File{engine::Json::Parse(bytes, name)});
}

const engine::Json* ShippedTopics::GetTopic(std::string_view posterName) {
  // While m_file is empty, each call tries to load again; until then the defaults hold.
  if (!m_file) m_file = engine::Load<File>("RemoteTopics");
  return m_file ? m_file->topics.Find(posterName) : nullptr;
}

}  // namespace config
