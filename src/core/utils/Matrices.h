#pragma once
// The game doesn't use this yet.
// Shapes on the board as rows of numbers, row 0 at the top; all rows are as long as the first.
#include <vector>

#include "engine/base/Math.h"

namespace core::Utils {

using Matrix = std::vector<std::vector<int>>;

Matrix MirrorX(Matrix matrix);  // left and right swapped
Matrix MirrorY(Matrix matrix);  // top and bottom swapped
// Counter-clockwise by 0, 90, 180 or 270 degrees; throws std::invalid_argument for another turn.
Matrix RotateZ(const Matrix& matrix, int degrees);
// As a flat thing looks after a turn in space, by Euler angles in quarter turns.
Matrix TransformMatrix(const Matrix& matrix, engine::Vec3 rotation);

}  // namespace core::Utils
