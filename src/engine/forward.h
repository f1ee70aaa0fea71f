// Names of the engine's classes, for headers that only point at them: core/game.h brings them to every header of the
// game. Not those that the game likes to give to its own things, such as Row and Target.
#pragma once

namespace engine {

// widgets
class AlphaGroup;
class Button;
class Canvas;
class Graphic;
class Image;
class InputField;
class LayoutGroup;
class RawImage;
class Rect;
class ScrollView;
class SizeFitter;
class Slider;
class Text;
class Toggle;

// pictures, figures and sounds
class Animator;
class AudioClip;
class AudioSource;
class Camera;
class Figure;
class FigureData;
class FigureEntry;
class FigureSkin;
class Material;
class Mesh;
class MeshRenderer;
class Particles;
class Picture;
class Renderer;
class SortingGroup;
class Sprite;
class TileMap;
enum class SortingLayer : int;
struct AudioGroup;

// the rest
class Random;
class RigidBody;
class SceneLoad;
class TextFile;
template <class T>
class Task;

}  // namespace engine
