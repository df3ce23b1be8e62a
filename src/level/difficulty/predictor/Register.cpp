#include "config/TableFormat.h"
#include "core/Registration.h"
#include "level/difficulty/predictor/LogisticPredictor.h"

namespace level {
namespace {

// A model is read by its name; here tools/pack finds how it is written.
struct ModelFile {
  void Load(std::string_view) {}
  static std::string Encode(const engine::Json& source) {
    ModelMeta model;
    engine::FromJson(source, model);
    return source.Dump();
  }
};

}  // namespace

const core::Registration<config::TableList> s_tables([](config::TableList& tables) {
  static ModelFile model;
  for (const char* name : {"level50_meta", "level100_meta", "level150_meta", "level200_meta", "level250_meta",
                           "level300_meta", "level400_meta", "level500_meta"}) {
    tables.AddOnDemand(name, model);
  }
});

}  // namespace level
