/*
 * Builds the meshes of nine-part images and moves markers along a fill. A draw asks OnPopulateMesh
 * for triangles; the subclasses work out four stops per axis for place and picture, bend them to
 * their fill, and pass them to Emit, which appends quads. When OnPopulateMesh returns false, Image
 * draws instead; true with an empty mesh draws nothing. The markers are components of their own
 * that read a fill amount each frame and shift a child accordingly.
 */
#include "toolkit/widgets/sliced_images.h"

namespace {

float& On(Vec2& point, int axis) { return axis == 0 ? point.x : point.y; }

// Scales both borders with the room, then shrinks them in proportion if they still overlap: 30 and
// 10 in a room of 20 become 15 and 5. The tests for 0 guard the divisions.
void FitBorders(float& low, float& high, float own, float room) {
  if (own != 0) low *= room / own, high *= room / own;
  if (const float both = low + high; both != 0 && both > room) low *= room / both, high *= room / both;
}

bool Partial(float amount) { return amount > 0.001f && amount < 0.999f; }

}  // namespace

REFLECT(NineSliceImage) { AUTHORED(fillCenter, pixelsPerUnit); }
REFLECT(AntiSlicedImage) { AUTHORED(opFillAmount, opColor); }
REFLECT(SlicedFilledImage) { AUTHORED(opFillAmount, opColor); }
REFLECT(BorderedFilledImage) {}

void NineSliceImage::draw(Batch& batch, const Affine& to, const Paint& paint) {
  // Shared by all these images, so it must be emptied before it is filled.
  static VertexHelper mesh;  // keeps its memory
  mesh.vertices.clear(), mesh.triangles.clear();
  if (!OnPopulateMesh(mesh)) return Image::draw(batch, to, paint);
  constexpr uint16_t one[] = {0, 1, 2};
  for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
    Corner corners[3];
    for (size_t k = 0; k < 3; ++k) {
      const VertexHelper::Vertex& vertex = mesh.vertices[mesh.triangles[i + k]];
      corners[k] = {to * vertex.position.xy(), vertex.uv.xy()};
    }
    // A batch call takes one colour, so triangles go out singly; this lets one mesh hold two fills
    // of different colours. The first corner can speak for all three because AddQuad gives a quad
    // a single colour.
    const Color color = paint.color * mesh.vertices[mesh.triangles[i]].color;
    batch.mesh(picture, corners, one, {color, paint.dark, material ? material : paint.material});
  }
}

void NineSliceImage::AddQuad(VertexHelper& vertexHelper, Vec2 posMin, Vec2 posMax, Color color, Vec2 uvMin,
                             Vec2 uvMax) {
  auto corners = [](Vec2 min, Vec2 max) {
    // Lower left, upper left, upper right, lower right: the order that the triangle indices of the
    // other AddQuad rely on.
    return std::array{Vec3(min), Vec3(min.x, max.y), Vec3(max), Vec3(max.x, min.y)};
  };
  AddQuad(vertexHelper, corners(posMin, posMax), color, corners(uvMin, uvMax));
}

void NineSliceImage::AddQuad(VertexHelper& vertexHelper, const std::array<Vec3, 4>& quadPositions, Color color,
                             const std::array<Vec3, 4>& quadUVs) {
  // The indices count from the present number of vertices, so they must be added before the four
  // vertices are.
  for (size_t corner : {0, 1, 2, 2, 3, 0})
    vertexHelper.triangles.push_back(static_cast<uint16_t>(vertexHelper.vertices.size() + corner));
  for (size_t i = 0; i < 4; ++i) vertexHelper.vertices.push_back({quadPositions[i], color, quadUVs[i]});
}

Insets NineSliceImage::GetAdjustedBorders(Insets border, const Area& adjustedRect) const {
  FitBorders(border.left, border.right, rect().size().x, adjustedRect.size().x);
  FitBorders(border.bottom, border.top, rect().size().y, adjustedRect.size().y);
  return border;
}

Area NineSliceImage::GetDrawingDimensions(bool shouldPreserveAspect) const {
  const Area all = rect().area();
  if (!shouldPreserveAspect || !picture || picture->size.x <= 0 || picture->size.y <= 0) return all;
  // The smaller ratio fits both axes: a 100 by 50 picture in 200 by 200 becomes 200 by 100. The
  // spare 100 is divided by the pivot, so a pivot of 0.5 leaves 50 below.
  const Vec2 size = picture->size * std::min(all.size().x / picture->size.x, all.size().y / picture->size.y);
  const Vec2 min = all.min + (all.size() - size) * rect().pivot();
  return {min, min + size};
}

// Needs a picture, which the callers check. A width of 100 with borders of 10 and 20 gives columns
// at 0, 10, 80 and 100.
auto NineSliceImage::UsualStops() const -> Stops {
  const Insets& slice = picture->slice;
  const float unit = pixelsPerUnit;
  const Insets border =
      GetAdjustedBorders({slice.left / unit, slice.top / unit, slice.right / unit, slice.bottom / unit}, rect().area());
  const Vec2 size = rect().size();
  return {Vec2{}, Vec2{border.left, border.bottom}, size - Vec2{border.right, border.top}, size};
}

// The same four stops as shares of the picture: a left slice of 10 in a width of 50 ends at 0.2.
auto NineSliceImage::UVStops() const -> Stops {
  const Insets& slice = picture->slice;
  const Vec2 pixel{1 / picture->size.x, 1 / picture->size.y}, whole{1, 1};
  return {Vec2{}, Vec2{slice.left, slice.bottom} * pixel, whole - Vec2{slice.right, slice.top} * pixel, whole};
}

void NineSliceImage::Emit(VertexHelper& toFill, const Stops& at, const Stops& uv, Color color) const {
  const Vec2 origin = rect().area().min;
  for (size_t i = 0; i < 3; ++i)
    for (size_t j = 0; j < 3; ++j)
      if (fillCenter || i != 1 || j != 1)
        AddQuad(toFill, origin + Vec2{at[i].x, at[j].y}, origin + Vec2{at[i + 1].x, at[j + 1].y}, color,
                Vec2{uv[i].x, uv[j].y}, Vec2{uv[i + 1].x, uv[j + 1].y});
}

// Stops beyond the cut are pulled back to it: 0, 10, 80, 100 at an amount of 0.45 become 0, 10,
// 45, 45. The picture is cut in step, here halfway through its centre, so it is not squeezed. The
// loop must rise, since a picture stop builds on the one before.
void NineSliceImage::CreateNineMesh(float fillAmount, VertexHelper& toFill, Color color) const {
  if (!picture) return;
  Stops whole = UsualStops(), wholeUV = UVStops(), at = whole, uv = wholeUV;
  const int axis = FillAxis();
  for (size_t k = 1; k < 4 && FillsStraight(); ++k) {
    On(at[k], axis) = std::min(On(whole[k], axis), On(whole[3], axis) * fillAmount);
    const float length = On(whole[k], axis) - On(whole[k - 1], axis), shown = On(at[k], axis) - On(at[k - 1], axis);
    // Parts of next to no length keep their picture stop, which avoids dividing by almost 0.
    if (length > 0.5f)
      On(uv[k], axis) = On(uv[k - 1], axis) + (On(wholeUV[k], axis) - On(wholeUV[k - 1], axis)) * shown / length;
  }
  Emit(toFill, at, uv, color);
}

bool AntiSlicedImage::OnPopulateMesh(VertexHelper& toFill) const {
  if (!Sliced()) return false;
  GenerateAntiSlicedSprite(toFill);
  return true;
}

void AntiSlicedImage::GenerateAntiSlicedSprite(VertexHelper& toFill) const {
  if (!picture) return;
  const Vec2 size = rect().size(), centre = picture->size - Vec2{picture->slice.left, picture->slice.bottom};
  // The two edges share equally what the centre leaves: 100 with a centre of 40 gives stops at 0,
  // 30, 70 and 100.
  const Vec2 edge = (size - centre) / 2;
  Emit(toFill, {Vec2{}, edge, size - edge, size}, UVStops(), colour);
}

bool SlicedFilledImage::OnPopulateMesh(VertexHelper& toFill) const {
  if (!Sliced() || !FillsStraight()) return false;
  if (amount >= least) CreateNineMesh(amount, toFill, colour);
  // Added after the first fill, so it is drawn over it.
  if (opFillAmount >= least) CreateNineMesh(opFillAmount, toFill, opColor);
  return true;
}

bool BorderedFilledImage::OnPopulateMesh(VertexHelper& toFill) const {
  if (!Sliced() || !FillsStraight()) return false;
  if (amount < least) return true;
  Stops at = UsualStops();
  const int axis = FillAxis();
  // The last two stops move together, which keeps the end piece whole: 0, 10, 80, 100 at 0.5
  // become 0, 10, 45, 65. The picture stops stay as they are, so the centre is squeezed and not
  // cut.
  const float missing = (On(at[2], axis) - On(at[1], axis)) * (1 - std::min(amount, 1.0f));
  On(at[2], axis) -= missing, On(at[3], axis) -= missing;
  Emit(toFill, at, UVStops(), colour);
  return true;
}

REFLECT(FillEdgeMarker) { AUTHORED(width, highLightChild); }
REFLECT(HighLightFilledImage) { AUTHORED(image); }
REFLECT(HorizontalFilledImageFollower) { AUTHORED(image, offsetSize); }

void FillEdgeMarker::BuiltHighLightChild() {
  if (highLightChild) return;
  // A child made earlier is found by its name, so no second one is created.
  if (Object* child = object().find(ChildName())) highLightChild = child->rect();
  if (highLightChild) return;
  highLightChild = &Rect::of(*Object::create(ChildName(), &object()));
  // Anchored to the parent's right edge over its full height, so positions count leftwards from
  // there.
  highLightChild->setAnchors({1, 0}, {1, 1});
  highLightChild->setSizeDifference({width, 0});
  highLightChild->setAnchoredPosition({-width / 2, 0});
}

void FillEdgeMarker::Follow(float amount, float offsetSize) {
  // Empty and full are treated alike, as both hide the child. The starting lastAmount of -1 lets
  // the first call through even for 0.
  if (!Partial(amount)) amount = 0;
  if (amount == lastAmount) return;
  lastAmount = amount;
  BuiltHighLightChild();
  highLightChild->object().setActive(Partial(amount));
  highLightChild->setSizeDifference({width, 0});
  // In a parent 200 wide, an amount of 0.75 and a width of 10 give -5 - 50 = -55: the child's
  // middle, with its right edge on the fill's at 150.
  highLightChild->setAnchoredPosition({-width / 2 - (1 - amount) * (Rect::of(object()).size().x - offsetSize), 0});
}

void HighLightFilledImage::onFrame() { Follow(Partial(image->amount) ? image->amount : image->opFillAmount, 0); }
