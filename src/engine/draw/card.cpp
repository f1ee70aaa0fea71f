/*
 * Draws collected batches with OpenGL ES 3 and keeps what lives on the card: shader programs, a
 * ring of buffers, textures and frames. open() makes the shared objects once; renew() makes them
 * again for a new context, after the registered callbacks have dropped theirs. draw() uploads the
 * sheets, finishes the batch, clears the frame, fills the next buffer and sends the calls through
 * a Pass, which skips settings that have not changed. One State is shared by all of it, and
 * textures are known outside by their index there.
 */
#include "engine/draw/card.h"

#include <GLES3/gl3.h>

#include <cstddef>
#include <string>

#include "engine/base/log.h"
#include "engine/draw/batch.h"
#include "engine/draw/pack.h"
#include "engine/draw/window.h"
#include "engine/run/app.h"
#include "engine/run/time.h"

namespace engine {
namespace {

static_assert(Card::sheets <= 64, "a vertex has six bits for its sheet");

constexpr size_t buffers = 3;  // so that the card may still read the last frames while the next is written

// Pixels become -1 to 1: with a scale of 2 / 1920, an x of 960 lands at 0. The layer byte comes
// apart as Batch packs it: six bits for the sheet, the mark for light, which turns `cover` to 0,
// and the mark for no picture.
constexpr const char* vertexShader = R"(
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec3 dark;
layout(location = 4) in uint layer;
uniform vec2 scale;
out highp vec2 place;
out COLOURS vec4 tone;
out COLOURS vec3 black;
flat out highp float sheet;
flat out COLOURS float blank;
flat out COLOURS float cover;
void main() {
  gl_Position = vec4(at * scale - 1.0, 0.0, 1.0);
  place = uv;
  tone = color;
  black = dark;
  sheet = float(layer & 63u);
  blank = float(layer >> 7u);
  cover = 1.0 - float((layer >> 6u) & 1u);
})";

// Colours are premultiplied by alpha. `toned` multiplies a texel by the tone and fills what it
// lacks to white with `black`. Plain shapes read white in place of the texture, which lets them
// share a call with pictures. A `cover` of 0 makes the alpha 0, and blending then adds the colour
// to what is there.
constexpr const char* fragmentStart = R"(
precision COLOURS float;
uniform COLOURS sampler2DArray sheets;
uniform vec4 tint;
uniform highp vec4 area;
uniform highp vec3 move;
in highp vec2 place;
in vec4 tone;
in vec3 black;
flat in highp float sheet;
flat in float blank;
flat in float cover;
out vec4 result;
vec4 at(highp vec2 uv) { return mix(texture(sheets, vec3(uv, sheet), -0.35), vec4(1.0), blank); }
vec4 toned(vec4 t) { return vec4(t.rgb * tone.rgb + (t.a - t.rgb) * black, t.a * cover) * tone.a; }
)";

// One for each Effect; `plain` serves `white` too. The last two draw plain colour and the shape of a mask.
constexpr const char* fragments[] = {
    "void main() { result = toned(at(place)); }",
    nullptr,
    // The edge lies inside the shape: around it the sheets hold other pictures.
    R"(void main() {
  vec4 t = at(place);
  highp vec2 near = 2.0 / vec2(textureSize(sheets, 0).xy), far = near * 0.7071;
  float inner = min(min(min(at(place + vec2(near.x, 0.0)).a, at(place - vec2(near.x, 0.0)).a),
                        min(at(place + vec2(0.0, near.y)).a, at(place - vec2(0.0, near.y)).a)),
                    min(min(at(place + far).a, at(place - far).a),
                        min(at(place + vec2(far.x, -far.y)).a, at(place - vec2(far.x, -far.y)).a)));
  float light = dot(t.rgb, vec3(0.3, 0.59, 0.11));
  vec3 color = mix(tone.rgb * mix(t.a, light, 0.35), black * t.a, t.a > 0.0 ? 1.0 - inner / t.a : 0.0);
  result = vec4(color, t.a) * tone.a;
})",
    R"(void main() {
  highp float away = distance(gl_FragCoord.xy, area.xy) - area.z;
  result = toned(at(place)) * clamp(away + 0.5, 0.0, 1.0);
})",
    R"(void main() {
  highp vec2 size = area.zw - area.xy, on = (place - area.xy) / size + move.xy;
  result = toned(textureGrad(sheets, vec3(area.xy + fract(on) * size, sheet), dFdx(place), dFdy(place)));
})",
    "void main() { vec4 t = toned(at(place)); result = vec4(t.rgb * tint.rgb, t.a); }",
    R"(void main() {
  highp vec2 on = (place - area.xy) / (area.zw - area.xy);
  highp float sweep = fract(move.z / 3.0) * 3.0 - 0.5;
  float band = 1.0 - smoothstep(0.0, 0.18, abs(on.x + on.y * 0.35 - sweep));
  vec4 t = toned(at(place));
  result = vec4(t.rgb + tint.rgb * (band * 0.55 * t.a), t.a);
})",
    "void main() { result = vec4(tone.rgb, cover) * tone.a; }",
    "void main() { if (at(place).a * tone.a < 0.5) discard; result = vec4(0.0); }",
};
// programOf() takes an Effect as index into `fragments`, so the order there must follow the enum
// and these two must stay at the end.
constexpr size_t maskProgram = std::size(fragments) - 1, flatProgram = maskProgram - 1;

// A location stays -1 where a shader does not use the uniform. OpenGL ignores writes to -1, so
// useLook() can set all three for any program.
struct Program {
  GLuint id = 0;
  GLint scale = -1, tint = -1, area = -1, move = -1;
};

struct State {
  bool tried = false, open = false;
  Program programs[std::size(fragments)];
  struct Buffer {
    GLuint array = 0, vertices = 0, indices = 0;
    size_t vertexBytes = 0, indexBytes = 0;
  } buffers[::engine::buffers];
  size_t buffer = 0;

  std::array<bool, SheetWriter::sharedSheets> sheetTaken{};

  struct Texture {
    GLuint id = 0;
    size_t bytes = 0;
  };
  // Slot 0 belongs to the shared sheets; makeTexture() searches from 1.
  std::vector<Texture> textures{1};
  std::vector<std::function<void()>> whenLost;
};
State& state() {
  // Stays allocated until the process ends, so that static objects destroyed late can still reach
  // it.
  static State* all = new State;
  return *all;
}

GLuint compile(GLenum kind, const std::string& text) {
  GLuint shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint done = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
  // A failure is logged and the shader returned all the same; linking with it then fails and is
  // logged too.
  if (!done) {
    char why[1000] = {};
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    logError("a shader does not compile: {0}", why);
  }
  return shader;
}

Program link(const char* fragment) {
  // Half precision spares a phone's card, but a desktop that draws in software spends a quarter of its time converting.
  const std::string version =
      std::string("#version 300 es\n#define COLOURS ") + (App::desktop() ? "highp\n" : "mediump\n");
  Program program;
  program.id = glCreateProgram();
  // The version has to be the first line of a shader, so it goes in front of both texts.
  for (GLuint shader : {compile(GL_VERTEX_SHADER, version + vertexShader),
                        compile(GL_FRAGMENT_SHADER, version + fragmentStart + fragment)}) {
    glAttachShader(program.id, shader);
    // Only marks the shader: it lives on for as long as the program has it attached.
    glDeleteShader(shader);
  }
  glLinkProgram(program.id);
  GLint done = 0;
  glGetProgramiv(program.id, GL_LINK_STATUS, &done);
  if (!done) logError("a shader does not link");
  program.scale = glGetUniformLocation(program.id, "scale");
  program.tint = glGetUniformLocation(program.id, "tint");
  program.area = glGetUniformLocation(program.id, "area");
  program.move = glGetUniformLocation(program.id, "move");
  return program;
}

GLuint makeArray(IntVec2 size, int layers, int levels) {
  GLuint id = 0;
  glGenTextures(1, &id);
  glBindTexture(GL_TEXTURE_2D_ARRAY, id);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, levels, GL_RGBA8, size.x, size.y, layers);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  return id;
}

void clear(const Card::Frame& frame, const Color& color) {
  glBindFramebuffer(GL_FRAMEBUFFER, frame.frame);
  glViewport(0, 0, frame.size.x, frame.size.y);
  // glClear obeys these masks, and the last call of an earlier batch may have left them closed.
  // The stencil is cleared as well, so no mask marks carry over.
  glStencilMask(0xFF);
  glColorMask(true, true, true, true);
  // Premultiplied, like all colours that the shaders write.
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

template <class T>
void fill(GLenum kind, GLuint id, size_t& room, const std::vector<T>& data) {
  const size_t bytes = data.size() * sizeof(T);
  glBindBuffer(kind, id);
  // Makes room for half as much again, so that slowly growing frames do not allocate each time:
  // 1000 bytes get 1500.
  if (bytes > room) {
    room = bytes * 3 / 2;
    glBufferData(kind, static_cast<GLsizeiptr>(room), nullptr, GL_STREAM_DRAW);
  }
  glBufferSubData(kind, 0, static_cast<GLsizeiptr>(bytes), data.data());
}

}  // namespace

void Card::makeObjects() {
  State& s = state();
  for (size_t i = 0; i < std::size(fragments); ++i)
    if (fragments[i]) s.programs[i] = link(fragments[i]);
  // White shares the plain program, as Batch::inkOf() brings about its look through `dark`.
  s.programs[static_cast<size_t>(Effect::white)] = s.programs[0];

  for (State::Buffer& buffer : s.buffers) {
    // Sets the known sizes to 0 too, so that fill() allocates anew after a lost context.
    buffer = {};
    glGenVertexArrays(1, &buffer.array);
    glGenBuffers(1, &buffer.vertices);
    glGenBuffers(1, &buffer.indices);
    glBindVertexArray(buffer.array);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
    // The bound vertex array remembers this binding, so it has to be bound before.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.indices);
    using Vertex = Batch::Vertex;
    auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr GLsizei stride = sizeof(Vertex);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, stride, at(offsetof(Vertex, at)));
    glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, true, stride, at(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, stride, at(offsetof(Vertex, color)));
    glVertexAttribPointer(3, 3, GL_UNSIGNED_BYTE, true, stride, at(offsetof(Vertex, dark)));
    // The integer variant keeps the byte as it is, because the shader takes bits from it. Colours
    // and uv arrive as 0 to 1.
    glVertexAttribIPointer(4, 1, GL_UNSIGNED_BYTE, stride, at(offsetof(Vertex, layer)));
    for (GLuint i = 0; i < 5; ++i) glEnableVertexAttribArray(i);
  }
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  s.textures[0] = {makeArray({sheetSize, sheetSize}, sheets, sheetLevels), sheets * bytesOf({sheetSize, sheetSize})};
}

void Card::renew() {
  State& s = state();
  // Before anything is made: numbers of the old context are still free in the new one, and dropping them does nothing.
  for (auto& drop : s.whenLost) drop();
  makeObjects();
}

bool Card::open() {
  State& s = state();
  // One try only: after a failure, later calls return false without trying the window again.
  if (std::exchange(s.tried, true)) return s.open;
  if (!Window::open()) return false;
  makeObjects();
  Window::contextRenewed.add(renew);
  return s.open = true;
}

int Card::whenLost(std::function<void()> drop) {
  state().whenLost.push_back(std::move(drop));
  return 0;
}

std::optional<int> Card::takeSheet() {
  auto& taken = state().sheetTaken;
  auto free = std::find(taken.begin(), taken.end(), false);
  if (free == taken.end()) return std::nullopt;
  *free = true;
  // Layers below pictureSheets are not handed out here. returnSheet() subtracts the same offset,
  // so it must get a number that came from here.
  return pictureSheets + static_cast<int>(free - taken.begin());
}

void Card::returnSheet(int layer) { state().sheetTaken[static_cast<size_t>(layer - pictureSheets)] = false; }

static bool watchedUnseen = false;
bool Card::watched() { return watchedUnseen || App::options().visible; }
void Card::watchUnseen() { watchedUnseen = true; }

int Card::makeTexture(IntVec2 size, int levels) {
  // A dropped slot is used again, and the others keep their index, so a texture's number holds
  // until it is dropped.
  auto& textures = state().textures;
  auto free = std::find_if(textures.begin() + 1, textures.end(), [](const State::Texture& t) { return !t.id; });
  if (free == textures.end()) free = textures.emplace(free);
  *free = {makeArray(size, 1, levels), bytesOf(size)};
  return static_cast<int>(free - textures.begin());
}

void Card::dropTexture(int texture) {
  State::Texture& dropped = state().textures[static_cast<size_t>(texture)];
  glDeleteTextures(1, &dropped.id);
  // An id of 0 marks the slot as free and takes its bytes out of the sum.
  dropped = {};
}

void Card::upload(int texture, int layer, int level, IntVec2 at, IntVec2 size, const Pixel* pixels, int stride) {
  glBindTexture(GL_TEXTURE_2D_ARRAY, state().textures[static_cast<size_t>(texture)].id);
  // Counted in pixels from one row to the next; 0 means rows as wide as `size`.
  glPixelStorei(GL_UNPACK_ROW_LENGTH, stride);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, level, at.x, at.y, layer, size.x, size.y, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

size_t Card::bytes() {
  size_t sum = 0;
  for (const State::Texture& texture : state().textures) sum += texture.bytes;
  return sum;
}

Card::Frame Card::makeFrame(IntVec2 size) {
  Frame made{0, 0, makeTexture(size, 1), size};
  glGenFramebuffers(1, &made.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, made.frame);
  GLuint texture = state().textures[static_cast<size_t>(made.texture)].id;
  glFramebufferTextureLayer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, texture, 0, 0);
  glGenRenderbuffers(1, &made.stencil);
  glBindRenderbuffer(GL_RENDERBUFFER, made.stencil);
  // The eight stencil bits serve the levels of masks, one bit each.
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, size.x, size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, made.stencil);
  // An incomplete frame is logged but still returned, and its objects stay until dropFrame().
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
    logError("no drawing into a texture of {0} x {1} pixels", size.x, size.y);
  return made;
}

void Card::dropFrame(const Frame& frame) {
  glDeleteFramebuffers(1, &frame.frame);
  glDeleteRenderbuffers(1, &frame.stencil);
  dropTexture(frame.texture);
}

// The calls of one batch. It tells the card only what differs from the call before.
class Card::Pass {
 public:
  // Expects that clear() has just opened the colour mask. Together with the stencil test switched
  // off here, that is what an empty stencil_ stands for; otherwise useStencil() would skip a
  // change the card needs. The blending is the one for premultiplied colour.
  Pass(const Batch& batch, IntVec2 size) : batch_(batch), size_(size) {
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_STENCIL_TEST);
  }

  void draw(const Batch::Call& call) {
    // The program goes first: uniforms are written to the one in use, and a switch makes useLook()
    // send them again.
    useProgram(state().programs[programOf(call)]);
    useLook(call.look);
    // A call of nothing but plain colour has texture -1 and binds the sheets.
    useTexture(std::max(0, call.texture));
    useStencil(call.stencil);
    // After Batch::finish() `first` counts indices, while the card wants bytes, four for each.
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(call.first * sizeof(uint32_t)));
  }

 private:
  size_t programOf(const Batch::Call& call) const {
    // Marking goes before any look, as it needs only the shape.
    if (call.stencil.write) return maskProgram;
    if (call.look >= 0) return static_cast<size_t>(batch_.looks_[static_cast<size_t>(call.look)].look.effect);
    return call.flat ? flatProgram : 0;
  }

  void useProgram(const Program& program) {
    if (std::exchange(program_, &program) == &program) return;
    // Uniforms belong to their program, so the same look must be sent again after a switch.
    look_ = -1;
    glUseProgram(program.id);
    glUniform2f(program.scale, 2 / static_cast<float>(size_.x), 2 / static_cast<float>(size_.y));
  }

  void useLook(int index) {
    if (index < 0 || std::exchange(look_, index) == index) return;
    const auto& [look, min, max] = batch_.looks_[static_cast<size_t>(index)];
    glUniform4f(program_->tint, look.tint.r, look.tint.g, look.tint.b, look.tint.a);
    glUniform4f(program_->area, min.x, min.y, max.x, max.y);
    glUniform3f(program_->move, look.offset.x, look.offset.y, look.time + clock_);
  }

  void useTexture(int texture) {
    if (std::exchange(texture_, texture) == texture) return;
    glBindTexture(GL_TEXTURE_2D_ARRAY, state().textures[static_cast<size_t>(texture)].id);
  }

  void useStencil(Batch::Stencil stencil) {
    if (std::exchange(stencil_, stencil) == stencil) return;
    if (stencil == Batch::Stencil{})
      glDisable(GL_STENCIL_TEST);
    else
      glEnable(GL_STENCIL_TEST);
    // Passes where the stencil agrees with `value` in the bits of `care`; a care of 0 passes
    // everywhere. When a mask is marked, GL_REPLACE stores `value`, and the mask below lets
    // through just the bit in `write`, so outer levels keep their marks.
    glStencilFunc(GL_EQUAL, stencil.value, stencil.care);
    glStencilOp(GL_KEEP, GL_KEEP, stencil.write ? GL_REPLACE : GL_KEEP);
    glStencilMask(stencil.write);
    // A mask's shape changes the stencil alone and stays unseen.
    const bool colors = !stencil.write;
    glColorMask(colors, colors, colors, colors);
  }

  const Batch& batch_;
  const IntVec2 size_;
  // Unscaled, for windows over a paused game; it wraps after whole sweeps, so that floats stay exact.
  const float clock_ = static_cast<float>(std::fmod(Time::unscaled(), 3600));
  const Program* program_ = nullptr;
  int texture_ = -1, look_ = -1;
  Batch::Stencil stencil_;
};

void Card::draw(Batch& batch, const Frame& frame, const Color& background) {
  // Uploading comes before the calls that read the sheets, and finish() before anything below
  // reads the indices it makes.
  SheetWriter::uploadAll();
  batch.finish();
  clear(frame, batch.background_.value_or(background));
  // Comes after the clearing, so that an empty batch still shows the background.
  if (batch.indices_.empty()) return;

  State& s = state();
  // Goes round the three in turn: 0, 1, 2, 0.
  State::Buffer& buffer = s.buffers[s.buffer++ % buffers];
  // The index buffer's binding belongs to the bound vertex array. Filled before this line, it
  // would be attached to the array of another frame.
  glBindVertexArray(buffer.array);
  fill(GL_ARRAY_BUFFER, buffer.vertices, buffer.vertexBytes, batch.vertices_);
  fill(GL_ELEMENT_ARRAY_BUFFER, buffer.indices, buffer.indexBytes, batch.indices_);

  Pass pass(batch, frame.size);
  for (const Batch::Call& call : batch.calls_) pass.draw(call);
}

std::vector<Pixel> Card::read(const Frame& frame) {
  size_t width = static_cast<size_t>(frame.size.x), height = static_cast<size_t>(frame.size.y);
  std::vector<Pixel> pixels(width * height);
  glBindFramebuffer(GL_FRAMEBUFFER, frame.frame);
  glReadPixels(0, 0, frame.size.x, frame.size.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  // OpenGL delivers the lowest row first, so rows trade places to put the top one first: of five,
  // 0 with 4 and 1 with 3, while the middle one stays.
  for (size_t y = 0; y < height / 2; ++y)
    std::swap_ranges(&pixels[y * width], &pixels[y * width] + width, &pixels[(height - 1 - y) * width]);
  return pixels;
}

}  // namespace engine
