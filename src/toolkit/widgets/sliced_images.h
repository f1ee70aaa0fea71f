// Images that cut their picture in nine in ways of their own, and markers that ride on the edge of a fill. Without a
// picture, as type simple or tiled, and when filled like a clock, each draws as any Image does.
#pragma once

#include "core/game.h"
#include "engine/ui/image.h"

// The triangles of one image.
struct VertexHelper {
  struct Vertex {
    Vec3 position;
    Color color;
    Vec3 uv;
  };
  std::vector<Vertex> vertices;
  std::vector<uint16_t> triangles;
};

class NineSliceImage : public Image {
 public:
  CLASS(NineSliceImage, Image)

  bool fillCenter = true;
  float pixelsPerUnit = 1;  // of the picture, for each unit of the canvas

  // Appends its own shape; false when it leaves the drawing to Image.
  virtual bool OnPopulateMesh(VertexHelper& toFill) const = 0;
  void draw(Batch& batch, const Affine& to, const Paint& paint) override;

  static void AddQuad(VertexHelper& vertexHelper, Vec2 posMin, Vec2 posMax, Color color, Vec2 uvMin, Vec2 uvMax);
  static void AddQuad(VertexHelper& vertexHelper, const std::array<Vec3, 4>& quadPositions, Color color,
                      const std::array<Vec3, 4>& quadUVs);
  Insets GetAdjustedBorders(Insets border, const Area& adjustedRect) const;  // shrunk until they fit side by side
  Area GetDrawingDimensions(bool shouldPreserveAspect) const;
  // The usual nine parts, cut off at this amount.
  void CreateNineMesh(float fillAmount, VertexHelper& toFill, Color color) const;

 protected:
  using Stops = std::array<Vec2, 4>;  // where the columns and rows begin and end
  static constexpr float least = 0.001f;

  bool Sliced() const { return picture && (type == ImageType::automatic || type == ImageType::sliced); }
  bool FillsStraight() const { return fill != FillDirection::clockwise && fill != FillDirection::counterclockwise; }
  int FillAxis() const { return fill == FillDirection::up || fill == FillDirection::down; }
  Stops UsualStops() const;  // from the lower left corner
  Stops UVStops() const;
  void Emit(VertexHelper& toFill, const Stops& at, const Stops& uv, Color color) const;
};

// The centre keeps its size, the edges stretch.
class AntiSlicedImage : public NineSliceImage {
 public:
  CLASS(AntiSlicedImage, NineSliceImage)
  float opFillAmount = 0;
  Color opColor;

  bool OnPopulateMesh(VertexHelper& toFill) const override;
  void GenerateAntiSlicedSprite(VertexHelper& toFill) const;
};

// Cut off at its amount, with a second fill above it.
class SlicedFilledImage : public NineSliceImage {
 public:
  CLASS(SlicedFilledImage, NineSliceImage)
  float opFillAmount = 0;
  Color opColor;

  bool OnPopulateMesh(VertexHelper& toFill) const override;
};

// Only the centre follows the amount: both ends stay whole.
class BorderedFilledImage : public NineSliceImage {
 public:
  CLASS(BorderedFilledImage, NineSliceImage)
  bool OnPopulateMesh(VertexHelper& toFill) const override;
};

// Keeps a child's right edge on the edge of a fill, and hides it while that is empty or full.
class FillEdgeMarker : public Component {
 public:
  CLASS(FillEdgeMarker, Component)
  float width = 0;
  Ref<Rect> highLightChild;

  void BuiltHighLightChild();  // finds or makes it

 protected:
  virtual const char* ChildName() const = 0;
  void Follow(float amount, float offsetSize);

 private:
  float lastAmount = -1;
};

class HighLightFilledImage : public FillEdgeMarker {
 public:
  CLASS(HighLightFilledImage, FillEdgeMarker)
  Ref<SlicedFilledImage> image;  // its second fill counts while the first is empty or full
  void onFrame() override;

 private:
  const char* ChildName() const override { return "HighLightChild"; }
};

class HorizontalFilledImageFollower : public FillEdgeMarker {
 public:
  CLASS(HorizontalFilledImageFollower, FillEdgeMarker)
  Ref<Image> image;
  float offsetSize = 0;  // the way is shorter by this
  void onFrame() override { Follow(image->amount, offsetSize); }

 private:
  const char* ChildName() const override { return "HorizontalFilledImageFollowerChild"; }
};
