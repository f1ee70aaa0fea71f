// Draws a part of the world only.
#pragma once

#include "engine/draw/batch.h"
#include "engine/world/layers.h"

namespace engine {

// As Renderer::drawAll, but only what stands on objects of these layers.
void drawLayers(Batch& batch, const Affine& view, const Area& visible, LayerMask layers);

}  // namespace engine
