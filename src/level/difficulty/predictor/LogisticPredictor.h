#pragma once
// How likely a player is to buy something, by a model that was made of what others did. There is one for each level
// at which it is asked: content/tables/level50_meta.json and its sisters.
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "level/difficulty/predictor/CV_DatabaseService.h"

namespace level {

struct OheEntry {
  std::string col;
  std::vector<std::string> cats;
  FIELDS(col, cats)
};

struct ModelMeta {
  int node_level = 0, n_features = 0;
  float threshold = 0;
  // The inputs in their order: numeric ones by their names, "country_DE" for one that is 1 in Germany, and
  // "country_infrequent_sklearn" for one that is 1 where the model has no other.
  std::vector<std::string> feature_names, numeric_cols, cat_cols;
  std::vector<OheEntry> ohe_categories;
  std::vector<std::string> fill_median_keys;  // what stands in for a number that isn't there
  std::vector<float> fill_median_values;
  std::vector<float> scaler_mean, scaler_scale;  // of those who made it; the weights are for plain values
  std::vector<float> lr_weights;
  float lr_bias = 0;
  FIELDS(node_level, n_features, threshold, feature_names, numeric_cols, cat_cols, ohe_categories,
         fill_median_keys, fill_median_values, scaler_mean, scaler_scale, lr_weights, lr_bias)

  std::vector<float> EncodeFeatures(const Features& row) const;  // by feature_names
};

class LogisticPredictor {
 public:
  // From 0 to 1; none without inputs, or when there isn't a weight for each.
  static std::optional<float> Predict(const std::vector<float>& inputs, const std::vector<float>& weights,
                                      float bias);
};

}  // namespace level
