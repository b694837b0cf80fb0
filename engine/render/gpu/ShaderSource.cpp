/*
 * Turns a shader file and what it includes into a ShaderSource: GLSL for each stage, fields with
 * their places, keywords, queue and passes. ShaderSource::Read sends one Reader through Frame.glsl
 * and then the file itself, line by line; Obey takes the directives out, and Text picks the stage
 * that the other lines go to. Declare places each field as it comes, so the order of declarations
 * settles offsets, texture units and instance numbers. Declarations and InstanceDeclarations later
 * write GLSL from the same fields and must agree with those places. Faults are collected while
 * reading goes on.
 */
#include "engine/render/gpu/ShaderSource.h"

#include "engine/platform/Files.h"
#include "engine/render/Material.h"

#include <algorithm>
#include <set>
#include <sstream>

namespace engine::detail {

namespace {

// Textures have size and alignment 0, as they lie outside the block. RowOf dereferences what it
// finds, so each FieldKind needs a row.
struct TypeRow {
    std::string_view Word;  ///< In shader files.
    FieldKind Kind;
    const char* Glsl;
    int Size, Alignment;  ///< Bytes in a std140 block.
};
// clang-format off
constexpr TypeRow Types[] = {
    {"float", FieldKind::Float, "float", 4, 4},       {"vec4", FieldKind::Vector, "vec4", 16, 16},
    {"color", FieldKind::Color, "vec4", 16, 16},      {"mat4", FieldKind::Matrix, "mat4", 64, 16},
    {"texture", FieldKind::Texture, "sampler2D", 0, 0}, {"cube", FieldKind::Cube, "samplerCube", 0, 0},
    {"numbers", FieldKind::Numbers, "isampler2D", 0, 0}, {"buffer", FieldKind::Buffer, "samplerBuffer", 0, 0},
};
const TypeRow& RowOf(FieldKind kind) { return *std::ranges::find(Types, kind, &TypeRow::Kind); }

// clang-format on

struct QueueRow {
    std::string_view Word;
    int Queue;
};
constexpr QueueRow Queues[] = {
    {"Background", Material::Background},   {"Opaque", Material::Opaque}, {"Sky", Material::Sky},
    {"Transparent", Material::Transparent}, {"Haze", Material::Haze},     {"Overlay", Material::Overlay}};

template <class T>
struct StateRow {
    std::string_view Word;
    T Value;
};
constexpr StateRow<Blend> Blends[] = {
    {"none", Blend::None}, {"alpha", Blend::Alpha},       {"premultiplied", Blend::Premultiplied},
    {"add", Blend::Add},   {"multiply", Blend::Multiply}, {"brighten", Blend::Brighten}};
constexpr StateRow<Cull> Culls[] = {{"back", Cull::Back}, {"front", Cull::Front}, {"none", Cull::None}};
constexpr StateRow<DepthUse> Depths[] = {
    {"write", DepthUse::Write}, {"test", DepthUse::Test}, {"ignore", DepthUse::Ignore}};

struct TextureRow {
    std::string_view Word;
    Vec4 Color;
};
constexpr TextureRow Textures[] = {
    {"white", {1, 1, 1, 1}}, {"black", {0, 0, 0, 1}}, {"clear", {0, 0, 0, 0}}, {"grey", {0.5f, 0.5f, 0.5f, 1}}};

template <size_t N, class T>
bool Choose(const StateRow<T> (&rows)[N], std::string_view word, T& value) {
    for (const auto& row : rows)
        if (row.Word == word) {
            value = row.Value;
            return true;
        }
    return false;
}

class Reader {
public:
    explicit Reader(ShaderSource& source) : _source(source) {}

    // Include comes back here for a nested file, so the outer file's number and line are kept
    // aside and put back. The stage is not: one that an included file begins still holds for the
    // lines after the #include.
    void ReadFile(const std::filesystem::path& file) {
        const std::optional<std::string> text = Files::Read(file);
        if (!text) {
            Fault("there is no such file: " + file.string());
            return;
        }
        const int outer = _file, outerLine = _line;
        _file = int(_source.Files.size());
        _source.Files.push_back(file.filename().string());
        _line = 0;
        Mark(1);
        std::istringstream lines(*text);
        for (std::string line; std::getline(lines, line);) {
            ++_line;
            // A directive leaves an empty line behind, so that later lines keep their numbers.
            // Other lines with #, such as #define, pass through as GLSL.
            if (!line.starts_with('#') || !Obey(line, file)) Text() += line;
            Text() += '\n';
        }
        _file = outer;
        _line = outerLine;
        // The outermost file has no outer one, and -1 would give a negative line number.
        if (_file >= 0) Mark(_line);
    }

private:
    void Fault(const std::string& what) {
        _source.Faults.push_back((_file < 0 ? _source.Name : _source.Files[size_t(_file)]) + ":" +
                                 std::to_string(_line) + ": " + what);
    }
    /// Says where the next line comes from. Not all drivers keep the number of a file apart, so it is part of the
    /// line's.
    void Mark(int line) { Text() += "#line " + std::to_string(_file * ShaderSource::LinesPerFile + line) + "\n"; }

    /// What the lines being read belong to: both stages, or one stage of the latest pass.
    std::string& Text() {
        switch (_stage) {
            case Stage::Vertex: return Pass().Vertex;
            case Stage::Fragment: return Pass().Fragment;
            case Stage::Shadow: return Pass().Shadow;
            default: return _source.Common;
        }
    }
    ShaderSource::Pass& Pass() {
        // A stage or state that comes before the first #pass belongs to a pass made here, so a
        // shader with a single pass needn't name it.
        if (_source.Passes.empty()) _source.Passes.emplace_back().Name = "Main";
        return _source.Passes.back();
    }

    enum class Stage { Both, Vertex, Fragment, Shadow };
    void Begin(Stage stage) {
        _stage = stage;
        // This stage may include again what another stage has included for itself. What is in
        // _included reaches both and stays.
        _includedHere.clear();
        // Marks the directive's own line, because ReadFile still adds its line end, now to this
        // stage. The mark also makes the text non-empty, so that Read counts a begun stage as the
        // pass's own.
        Mark(_line);
    }

    /// False when the line is GLSL's own.
    bool Obey(const std::string& line, const std::filesystem::path& file) {
        std::istringstream words(line.substr(0, line.find("//")));
        std::string directive;
        words >> directive;
        if (directive == "#include")
            Include(words, file);
        else if (directive == "#property")
            Declare(words, false);
        else if (directive == "#instanced")
            Declare(words, true);
        else if (directive == "#keywords")
            for (std::string word; words >> word;) _source.Keywords.push_back(KeywordId(word));
        else if (directive == "#queue")
            ReadQueue(words);
        else if (directive == "#pass")
            BeginPass(words);
        else if (directive == "#state")
            ReadState(words);
        else if (directive == "#vertex")
            Begin(Stage::Vertex);
        else if (directive == "#fragment")
            Begin(Stage::Fragment);
        else if (directive == "#shadow")
            Begin(Stage::Shadow);
        else
            return false;
        return true;
    }

    void Include(std::istringstream& words, const std::filesystem::path& from) {
        std::string name;
        words >> name;
        if (name.size() > 2 && name.front() == '"' && name.back() == '"') name = name.substr(1, name.size() - 2);
        // The name goes in before the file is read, so a circle of includes within one stage stops
        // here. Names are compared as written, not as full paths.
        if (_included.contains(name) || !(_stage == Stage::Both ? _included : _includedHere).insert(name).second)
            return;
        std::vector<std::filesystem::path> folders = ShaderFolders();
        folders.insert(folders.begin(), from.parent_path());
        const Stage before = _stage;
        for (const std::filesystem::path& folder : folders)
            if (std::filesystem::exists(folder / name)) {
                ReadFile(folder / name);
                // A file that begins a stage has filled only the present pass. BeginPass forgets
                // its name, so that the next pass can include it too.
                if (before == Stage::Both && _stage != before) _includedInPass.push_back(name);
                return;
            }
        Fault("cannot include " + name + ": no shader folder has it");
    }

    void Declare(std::istringstream& words, bool instanced) {
        std::string type, name, equals;
        words >> type >> name;
        const auto row = std::ranges::find(Types, std::string_view(type), &TypeRow::Word);
        if (row == std::end(Types) || name.empty())
            return Fault("expected: #property float|vec4|color|mat4|texture|cube|numbers|buffer Name = default");
        ShaderField field{PropertyId(), row->Kind};
        if (const size_t bracket = name.find('['); bracket != std::string::npos) {
            field.Count = std::atoi(name.c_str() + bracket + 1);
            name.resize(bracket);
            if (field.Count < 1) return Fault("an array needs its size in numbers");
        }
        field.Id = PropertyId(name);
        if (words >> equals) ReadDefault(words, field);
        auto& fields = instanced ? _source.Instanced : _source.Fields;
        // The first declaration wins, with its type and default. Leaving before a place is given
        // keeps a repeated one from taking up room.
        if (std::ranges::find(fields, field.Id, &ShaderField::Id) != fields.end()) return;
        if (instanced)
            PlaceInInstance(field, *row);
        else
            PlaceInBlock(field, *row);
        fields.push_back(field);
    }

    void ReadDefault(std::istringstream& words, ShaderField& field) {
        if (field.IsTexture()) {
            std::string word;
            words >> word;
            const auto row = std::ranges::find(Textures, std::string_view(word), &TextureRow::Word);
            if (row == std::end(Textures)) return Fault("a texture's default is white, black, grey or clear");
            field.Default = row->Color;
            return;
        }
        std::istringstream numbers(std::string(std::istreambuf_iterator<char>(words), {}));
        // Keeps the point as decimal sign, whatever locale the program runs in.
        numbers.imbue(std::locale::classic());
        int count = 0;
        while (count < 4 && numbers >> field.Default[count]) ++count;
        // One number fills all four of a vector or colour, and three get a 1 as the fourth: "color
        // Tint = 0.5" gives 0.5 four times, "= 1 0 0" gives 1 0 0 1. After two, the rest stay 0.
        if (count == 1 && field.Kind != FieldKind::Float) field.Default = Vec4(field.Default[0]);
        if (count == 3) field.Default.w = 1;
    }

    void PlaceInBlock(ShaderField& field, const TypeRow& type) {
        if (field.IsTexture()) {
            // The count runs on from Frame.glsl into the file, so no two fields get the same unit.
            field.Place = _unit++;
            if (_unit > Unit::Count)
                Fault("more than " + std::to_string(Unit::Count - Unit::FirstOfMaterial) + " textures");
            return;
        }
        // std140 puts each element of an array on a multiple of 16 bytes: float[3] takes 48,
        // though a lone float takes 4.
        const int size = field.Count > 1 ? std::max(type.Size, 16) * field.Count : type.Size;
        const size_t alignment = size_t(field.Count > 1 ? 16 : type.Alignment);
        // Rounds up to the alignment. After one float BlockSize is 4, so a vec4 goes to (4 + 15) /
        // 16 * 16 = 16 and leaves BlockSize at 32.
        field.Place = int((_source.BlockSize + alignment - 1) / alignment * alignment);
        _source.BlockSize = size_t(field.Place + size);
    }

    // Places count numbers here, not bytes. A vector begins at a multiple of four, so that it
    // fills one uvec4; a float or a packed colour takes one number. A float, a vector and a colour
    // in turn get 0, 4 and 8.
    void PlaceInInstance(ShaderField& field, const TypeRow& type) {
        const int numbers = type.Kind == FieldKind::Vector ? 4 : 1;
        if (type.Kind > FieldKind::Color) Fault("an instance has floats, vectors and colours only");
        if (numbers == 4) _source.InstanceNumbers = (_source.InstanceNumbers + 3) / 4 * 4;
        field.Place = _source.InstanceNumbers;
        _source.InstanceNumbers += numbers;
        if (_source.InstanceNumbers > 16) Fault("an instance has room for 16 numbers");
    }

    void ReadQueue(std::istringstream& words) {
        std::string word;
        int more = 0;
        words >> word >> more;  // "Transparent +10"
        const auto row = std::ranges::find(Queues, std::string_view(word), &QueueRow::Word);
        if (row == std::end(Queues))
            Fault("unknown queue " + word);
        else
            _source.Queue = row->Queue + more;
    }

    void BeginPass(std::istringstream& words) {
        _source.Passes.emplace_back();
        words >> _source.Passes.back().Name;
        // Lines between #pass and its first stage go to Common, not to this pass alone.
        _stage = Stage::Both;
        for (const std::string& name : _includedInPass)
            _included.erase(name);  // what gives a stage gives it to one pass
        _includedInPass.clear();
    }

    void ReadState(std::istringstream& words) {
        PassState& state = Pass().State;
        // Takes words in pairs, as in "blend alpha depth test". An unknown pair is a fault and
        // changes nothing, and those after it still count.
        for (std::string what, value; words >> what >> value;) {
            const bool known = what == "blend"   ? Choose(Blends, value, state.Blend)
                               : what == "cull"  ? Choose(Culls, value, state.Cull)
                               : what == "depth" ? Choose(Depths, value, state.Depth)
                                                 : false;
            if (!known) Fault("unknown state " + what + " " + value);
        }
    }

    ShaderSource& _source;
    Stage _stage = Stage::Both;
    int _file = -1, _line = 0, _unit = Unit::FirstOfMaterial;
    std::set<std::string> _included, _includedHere;  // for both stages; for this one
    std::vector<std::string> _includedInPass;
};

}  // namespace

std::vector<std::filesystem::path> ShaderFolders() {
    return {Files::Root() / "engine/render/shaders", Files::Root() / "engine/ui/shaders",
            Files::Root() / "content/shaders"};
}

ShaderSource ShaderSource::Read(const std::filesystem::path& file) {
    ShaderSource source;
    source.Name = file.stem().string();
    source.Queue = Material::Opaque;
    Reader reader(source);
    // Read first, so that what it declares has the same places and units in each shader.
    reader.ReadFile(ShaderFolders().front() / "Frame.glsl");
    reader.ReadFile(file);
    // Rounds up to whole groups of 16 bytes, and below of four numbers: 20 bytes become 32, and 5
    // numbers become 8. InstanceDeclarations divides by four and would otherwise lose the last
    // group.
    source.BlockSize = (source.BlockSize + 15) / 16 * 16;
    source.InstanceNumbers = (source.InstanceNumbers + 3) / 4 * 4;
    for (Pass& pass : source.Passes) {  // a pass has the first one's stages where it has none of its own
        // Shadow is not taken over, since an empty one has a meaning of its own.
        if (pass.Vertex.empty()) pass.Vertex = source.Passes.front().Vertex;
        if (pass.Fragment.empty()) pass.Fragment = source.Passes.front().Fragment;
    }
    return source;
}

// The block's members carry no offsets. They stand in the order of Fields, and std140 then gives
// them the places that PlaceInBlock reckoned; in another order the shader would read the wrong
// bytes.
std::string ShaderSource::Declarations() const {
    std::string block, textures;
    for (const ShaderField& field : Fields) {
        const std::string name = field.Id.Name() + (field.Count > 1 ? "[" + std::to_string(field.Count) + "]" : "");
        const std::string line = std::string(RowOf(field.Kind).Glsl) + " " + name + ";\n";
        if (field.IsTexture())
            textures += "layout(binding = " + std::to_string(field.Place) + ") uniform highp " + line;
        else
            block += line;
    }
    // GLSL allows no block without members.
    if (block.empty()) return textures;
    return "layout(std140, binding = " + std::to_string(Unit::MaterialBlock) + ") uniform MaterialBlock {\n" + block +
           "};\n" + textures;
}

// Numbers arrive as uvec4, and floats are had back from their bits, so that packed colours can lie
// between them. Each name becomes a macro: a float at Place 5 reads
// uintBitsToFloat(InstanceNumbers1.y), a vector at 4 reads the whole of InstanceNumbers1, and a
// colour stays a uint.
std::string ShaderSource::InstanceDeclarations() const {
    constexpr char Axes[] = "xyzw";
    std::string text;
    for (int i = 0; i < InstanceNumbers / 4; ++i)
        text += "layout(location = " + std::to_string(8 + i) + ") in uvec4 InstanceNumbers" + std::to_string(i) + ";\n";
    for (const ShaderField& field : Instanced) {
        const std::string numbers = "InstanceNumbers" + std::to_string(field.Place / 4);
        const std::string one = numbers + "." + Axes[field.Place % 4];
        text += "#define " + field.Id.Name() + " " +
                (field.Kind == FieldKind::Vector  ? "uintBitsToFloat(" + numbers + ")"
                 : field.Kind == FieldKind::Color ? one
                                                  : "uintBitsToFloat(" + one + ")") +
                "\n";
    }
    return text;
}

}  // namespace engine::detail
