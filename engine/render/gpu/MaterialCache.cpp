/*
 * Turns a material's properties into what a draw binds: a program, a block of numbers in frame
 * memory and a run of entries in BoundTextures. ProgramOf and ValuesOf both go through Update
 * first, which works out keywords once a turn and calls Pack when the shader, the material or the
 * global values changed. ValuesOf then sends the packed bytes, and BindValues binds the result. A
 * BoundValues points into BoundTextures by index, so it is of use only until ForgetBoundTextures
 * empties that list.
 */
#include "engine/render/gpu/MaterialCache.h"

#include <algorithm>

namespace engine::detail {

namespace {

using Value = ShaderValues::Value;

// Added to the frame number in ValuesOf: frame 10 after 3 clearings gives 13, and one more
// clearing gives 14. Cached runs are thus built again even within the same frame.
int64_t TimesForgotten = 0;  // bound textures

// A binary search, so the entries must be sorted by Id. The result points into the values and is
// null when the property isn't set.
const Value* Find(const ShaderValues& values, PropertyId id) {
    const auto& entries = values.Entries();
    const auto found = std::ranges::lower_bound(entries, id, {}, &ShaderValues::Entry::Id);
    return found != entries.end() && found->Id == id ? &found->Value : nullptr;
}

void Put(std::byte* to, const void* from, size_t bytes) { std::memcpy(to, from, bytes); }

/// Writes a value the way a std140 block has it; array elements lie 16 bytes apart.
void WriteValue(const ShaderField& field, const Value& value, std::byte* block) {
    std::byte* to = block + field.Place;
    const auto writeVector = [&](Vec4 v) { Put(to, &v, field.Kind == FieldKind::Float ? 4 : 16); };
    if (const auto* number = std::get_if<float>(&value))
        writeVector(Vec4(*number));
    else if (const auto* vector = std::get_if<Vec4>(&value))
        writeVector(*vector);
    else if (const auto* color = std::get_if<Color>(&value))
        writeVector(field.Kind == FieldKind::Color ? color->ToLinear() : *color);
    else if (const auto* matrix = std::get_if<Mat4>(&value)) {
        // A matrix takes 64 bytes; in a field of another kind it would run over the neighbours, so
        // it is left out.
        if (field.Kind == FieldKind::Matrix) Put(to, matrix, sizeof(Mat4));
    } else if (const auto* floats = std::get_if<std::vector<float>>(&value)) {
        // With the field at 64, element 2 goes to 96. Elements beyond the field's count are
        // dropped, and those that the value lacks keep what the block had.
        for (size_t i = 0; i < std::min(floats->size(), size_t(field.Count)); ++i) Put(to + i * 16, &(*floats)[i], 4);
    } else if (const auto* vectors = std::get_if<std::vector<Vec4>>(&value)) {
        if (field.Kind == FieldKind::Vector)
            Put(to, vectors->data(), std::min(vectors->size(), size_t(field.Count)) * 16);
    } else if (const auto* matrices = std::get_if<std::vector<Mat4>>(&value)) {
        if (field.Kind == FieldKind::Matrix)
            Put(to, matrices->data(), std::min(matrices->size(), size_t(field.Count)) * 64);
    }
}

GLenum TargetOf(FieldKind kind) {
    return kind == FieldKind::Cube     ? GL_TEXTURE_CUBE_MAP
           : kind == FieldKind::Buffer ? GL_TEXTURE_BUFFER
                                       : GL_TEXTURE_2D;
}

GpuTexture::Bound BoundOf(const ShaderField& field, const Texture* texture) {
    // A texture of the wrong kind, say a flat one for a cube field, is treated like a missing one
    // and gives way to a plain pixel of the field's default colour.
    if (texture)
        if (const GpuTexture::Bound bound = GpuTexture::Of(*texture); bound.Kind == TargetOf(field.Kind)) return bound;
    return field.Kind == FieldKind::Buffer ? GpuTexture::Bound{GL_TEXTURE_BUFFER, 0}
                                           : GpuTexture::Plain(TargetOf(field.Kind), field.Default);
}

}  // namespace

void BindValues(const BoundValues& values) {
    if (values.Size) Gl::BindBlock(Unit::MaterialBlock, values.Buffer, values.Offset, values.Size);
    for (uint32_t i = 0; i < values.TextureCount; ++i) {
        const GpuTexture::Bound& texture = BoundTextures[values.FirstTexture + i];
        Gl::BindTexture(Unit::FirstOfMaterial + int(i), texture.Kind, texture.Name);
    }
}

void ForgetBoundTextures() {
    BoundTextures.clear();
    ++TimesForgotten;
}

MaterialCache::MaterialCache() {
    static int serials = 0;
    Serial = ++serials;
}

void MaterialCache::Update(const Material& material, int turn) {
    // Changes made within a turn are seen in the next one only.
    if (_turn == turn) return;
    _turn = turn;
    const ShaderCode* code = &material.Shader()->Code();
    static const KeywordId noShadows("SHADOWS_OFF");
    const std::vector<KeywordId>& known = code->Source().Keywords;
    _keywords = _noShadows = 0;
    for (size_t i = 0; i < known.size(); ++i) {
        // Bit i stands for the shader's keyword i, the same numbering that ShaderCode::Text reads:
        // keywords 0 and 2 on give 5. A shader can have 32 of them at most.
        if (Shader::IsKeywordOn(known[i]) || material.IsKeywordOn(known[i])) _keywords |= 1u << i;
        if (known[i] == noShadows) _noShadows = 1u << i;
    }
    // The bits mean other keywords in another shader, and the stored programs belong to the old
    // one. This must happen before _code is replaced.
    if (code != _code) _variants.clear();

    if (code == _code && _version == material.Version() && _globalVersion == Shader::Globals().Version()) return;
    _code = code;
    _version = material.Version();
    _globalVersion = Shader::Globals().Version();
    Pack(material);
}

void MaterialCache::Pack(const Material& material) {
    const ShaderSource& source = _code->Source();
    // Zeros fill the gaps that std140 leaves between fields. After that the material's own value
    // wins over the global one, and the field's default comes last.
    _packed.assign(source.BlockSize, std::byte(0));
    _textures.clear();
    for (const ShaderField& field : source.Fields) {
        const Value* value = Find(material, field.Id);
        if (!value) value = Find(Shader::Globals(), field.Id);
        if (field.IsTexture()) {
            const auto* texture = value ? std::get_if<std::shared_ptr<const Texture>>(value) : nullptr;
            _textures.push_back(texture ? *texture : nullptr);
        } else {
            WriteValue(field,
                       value                            ? *value
                       : field.Kind == FieldKind::Color ? Value(Color::From(field.Default))
                                                        : Value(field.Default),
                       _packed.data());
        }
    }
    // Tells ValuesOf that its copy on the card is out of date, even if it was sent in this very
    // frame.
    ++_packings;
}

const Program& MaterialCache::ProgramOf(const Material& material, int pass, ShaderCode::Stage stage, int turn,
                                        Sun sun) {
    Update(material, turn);
    // For a shader without that keyword _noShadows is 0, so both kinds of Sun share one variant.
    const uint32_t keywords = sun == Sun::Even ? _keywords | _noShadows : _keywords;
    for (const Variant& variant : _variants)
        if (variant.Keywords == keywords && variant.Pass == pass && variant.Stage == stage) return *variant.Program;
    // Keeps the address of the program, so the shader's list must not move its entries when it
    // grows.
    _variants.push_back({pass, stage, keywords, &_code->Variant(pass, keywords, stage)});
    return *_variants.back().Program;
}

const BoundValues& MaterialCache::ValuesOf(const Material& material, int turn) {
    Update(material, turn);
    const int64_t now = FrameMemory::Frame() + TimesForgotten;
    if (_sentAt == now && _sentVersion == _packings) return _bound;
    _sentAt = now;
    _sentVersion = _packings;
    _bound = {};
    if (!_packed.empty()) {
        const FrameMemory::Room room =
            FrameMemory::Write(std::span<const std::byte>(_packed), FrameMemory::BlockAlignment());
        _bound = {room.Buffer, room.Offset, _packed.size()};
    }
    _bound.FirstTexture = uint32_t(BoundTextures.size());
    size_t next = 0;
    // One entry for each texture field, in field order and without gaps, since BindValues gives
    // them consecutive units.
    for (const ShaderField& field : _code->Source().Fields)
        if (field.IsTexture()) BoundTextures.push_back(BoundOf(field, _textures[next++].get()));
    _bound.TextureCount = uint32_t(next);
    return _bound;
}

BoundValues MaterialCache::ValuesOf(const Material& material, const ShaderValues& block, int turn) {
    BoundValues bound = ValuesOf(material, turn);
    bool hasNumbers = false, hasTextures = false;
    // Properties that the shader has no field for are ignored. A block that changes only numbers
    // goes on sharing the material's textures, and the other way round.
    for (const ShaderValues::Entry& entry : block.Entries())
        if (const ShaderField* field = _code->Field(entry.Id)) (field->IsTexture() ? hasTextures : hasNumbers) = true;

    if (hasNumbers) {
        const FrameMemory::Room room = FrameMemory::Take(_packed.size(), FrameMemory::BlockAlignment());
        static std::vector<std::byte> own;  // the room itself is slow to write twice
        // A draw binds one whole block, so the material's bytes are copied in full and only the
        // block's own values are written over them.
        own = _packed;
        for (const ShaderValues::Entry& entry : block.Entries())
            if (const ShaderField* field = _code->Field(entry.Id); field && !field->IsTexture())
                WriteValue(*field, entry.Value, own.data());
        std::memcpy(room.Memory, own.data(), own.size());
        bound.Buffer = room.Buffer;
        bound.Offset = room.Offset;
    }
    if (hasTextures) {
        const uint32_t shared = bound.FirstTexture;
        bound.FirstTexture = uint32_t(BoundTextures.size());
        for (uint32_t i = 0; i < bound.TextureCount; ++i)
            BoundTextures.push_back(GpuTexture::Bound(BoundTextures[shared + i]));
        // The place of a texture field is its unit, so a field at FirstOfMaterial + 2 replaces the
        // third entry of the copied run. An entry that holds a null texture gets the default
        // colour, not the material's texture.
        for (const ShaderValues::Entry& entry : block.Entries()) {
            const ShaderField* field = _code->Field(entry.Id);
            const auto* texture = std::get_if<std::shared_ptr<const Texture>>(&entry.Value);
            if (field && field->IsTexture() && texture)
                BoundTextures[bound.FirstTexture + uint32_t(field->Place - Unit::FirstOfMaterial)] =
                    BoundOf(*field, texture->get());
        }
    }
    return bound;
}

}  // namespace engine::detail
