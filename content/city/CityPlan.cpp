/*
 * Decides what stands where in the city, as plain lists of props, buildings, furniture, parking
 * bays, perches and paths. For each chunk a Planner appends to the shared CityPlan: first what the
 * use of the chunk asks for, then signals and street edges, and last it removes trees that ended
 * up in houses and looks for a way through the block. Chance is seeded from the chunk alone, so a
 * chunk is filled alike in whichever rectangle it is planned. CityPlan::Of adds the street rounds
 * for a rectangle; Whole builds the entire city once, dresses it and keeps it.
 */
#include "content/city/CityPlan.h"

#include "content/city/Dressing.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>

namespace content {

namespace {

using engine::RandomSource;
using game::StaticRendererType;
using enum StaticRendererType;

constexpr float Chunk = CityMap::Chunk, Walls = CityMap::Walls;

/// The turn that makes a thing look from a border of a chunk onto the street.
constexpr float ToStreet[] = {180, 270, 0, 90};

/// Fills a chunk from its walls to its kerbs.
class Planner {
public:
    // The seed differs for each chunk as long as y spans fewer than 1000 values: chunk (0, -2)
    // gives 50 * 1000 + 75 = 50075.
    Planner(CityPlan& plan, Int2 chunk)
        : _plan(plan),
          _chance(uint64_t((chunk.x + 50) * 1000 + chunk.y + 77)),
          _chunk(chunk),
          _corner(Vec2(chunk) * Chunk),
          _district(CityMap::DistrictOf(chunk)),
          _use(CityMap::UseOf(chunk)) {}

    void Fill() {
        // The lists already hold the chunks planned before. These counts mark where this one
        // begins, so that the last steps touch only its own entries.
        const size_t props = _plan.Props.size(), buildings = _plan.Buildings.size();
        switch (_use) {
            case Use::Landmark: break;
            case Use::Green: PlantGrove(_corner + Chunk / 2, Chunk / 2 - 16, 46); break;
            case Use::Square: FurnishSquare(); break;
            case Use::Harbour: BuildHarbour(); break;
            case Use::Built: _district == District::Gardens ? BuildGardens() : BuildBlocks(); break;
        }
        PutSignals();
        for (const Border border : Borders)
            if (CityMap::HasStreet(_chunk, border)) {
                LineStreet(border);
                if (_use == Use::Built || _use == Use::Harbour) FurnishPavement(border);
            }
        // Has to come after LineStreet, which plants trees too, and after all houses stand.
        FellTreesInHouses(props, buildings);
        // Gardens are cut into four or five lots a side, so they have no lanes at the places that
        // ShortCut uses.
        if (_use == Use::Built && _district != District::Gardens) AddShortCut(buildings);
    }

private:
    template <class T, size_t N>
    const T& Choose(const T (&list)[N]) {
        return list[size_t(_chance.Range(0, int(N)))];
    }
    // Inside braces the language evaluates from left to right, so x is drawn before y.
    Vec2 RandomIn(float reach) { return {_chance.Range(-reach, reach), _chance.Range(-reach, reach)}; }

    void Put(StaticRendererType kind, Vec2 at, float turn = 0, float scale = 1, float height = 0) {
        _plan.Props.push_back({kind, {at.x, height, at.y}, turn, scale});
    }
    /// Something on the pavement that looks onto the street.
    void Put(StaticRendererType kind, Border border, float along, float in, float turn = 0, float scale = 1) {
        // `turn` is added to the turn that looks onto the street; 180 makes a thing look at the
        // houses instead.
        Put(kind, CityMap::Beside(_chunk, border, along, in), ToStreet[size_t(border)] + turn, scale);
    }
    void PlantTree(Vec2 at, float scale) { Put(Tree, at, _chance.Range(0.f, 360.f), scale); }
    void PlantGrove(Vec2 middle, float reach, int trees) {
        while (trees-- > 0) PlantTree(middle + RandomIn(reach), _chance.Range(0.9f, 1.5f));
    }

    void Put(Furniture kind, Border border, float along, float in) {
        const Vec2 at = CityMap::Beside(_chunk, border, along, in);
        _plan.Furniture.push_back({kind, {at.x, 0, at.y}, ToStreet[size_t(border)]});
    }

    // ---- buildings ----

    /// `lot` is the middle and the size of the ground; the building moves to the pavement that it faces.
    void Build(std::string_view name, Vec2 middle, Vec2 lot, int faces, float garden) {
        // The plan keeps the index and not the design, and HalfSize looks it up again. The name
        // has to be one that FindDesign knows.
        const int number = FindDesign(name);
        const BuildingDesign& design = BuildingDesigns()[size_t(number)];
        // How far the house moves from the middle of its lot so that `garden` metres stay free
        // before it. A lot of 42, a house 20 deep and a garden of 1 give 21 - 10 - 1 = 10. Odd
        // `faces` are west and east, where the lot counts along x.
        const float push = (faces % 2 ? lot.x : lot.y) / 2 - design.Size().z / 2 - garden;
        const Vec2 place = middle + Vec2(CityMap::Beyond(Int2(0), Border(faces))) * push;
        // The reference holds only while nothing else is added to Buildings; PutOn and Advertise
        // add to Props alone.
        const CityPlan::Building& building =
            _plan.Buildings.emplace_back(CityPlan::Building{number, {place.x, 0, place.y}, faces});
        for (const BuildingDesign::RoofProp& prop : design.RoofProps()) PutOn(building, prop);
        Advertise(building, design);
        // One house in four gets a perch on its roof, out from the middle by 0.3 of its width and
        // depth: a house of 20 by 60 by 30 has it at (6, 60, 9) before it is turned.
        if (_chance.Chance(0.25f))
            _plan.Perches.push_back(building.Pose() * engine::Pose{design.Size() * Vec3(0.3f, 1, 0.3f), {1, 0, 0, 0}});
    }

    void PutOn(const CityPlan::Building& building, const BuildingDesign::RoofProp& prop) {
        // Places on a house are given in its own frame, with the front at -z. Pose() moves them
        // into the city, and the quarter turns of the house are added to the turn of the prop.
        const Vec3 at = building.Pose().ToWorld(prop.Place);
        Put(prop.Kind, {at.x, at.z}, 90 * float(building.QuarterTurns) + prop.Turn, 1, at.y);
    }

    /// Screens hug the corners of towers, posters stand on the roofs of midtown.
    void Advertise(const CityPlan::Building& building, const BuildingDesign& design) {
        constexpr float AboveShops = 10;
        const Vec3 size = design.Size();
        // The district is tested first, so other districts draw no random number here.
        if (_district == District::Downtown && _chance.Chance(0.22f))
            PutOn(building, {CornerAnimatedBillboard, {-size.x / 2, AboveShops, -size.z / 2}, 180});
        if (_district == District::Midtown && _chance.Chance(0.14f)) {
            const StaticRendererType kind = _chance.Chance(0.4f) ? AnimatedBillboard : Billboard;
            constexpr float FromEdge = 3.5f, Struts = 3;
            // Parts of a house may rise above size.y, and a poster must not stick in them. It
            // needs 3.5 + 3 = 6.5 m from the front edge: on a house 24 deep that is up to z =
            // -5.5, so a higher part that begins at -8 prevents the poster and one that begins at
            // -4 does not.
            const bool isInHouse = std::ranges::any_of(design.Outline(), [&](const BuildingDesign::Box& box) {
                return box.High.y > size.y + 1 && box.Low.z < FromEdge + Struts - size.z / 2;
            });
            if (!isInHouse) PutOn(building, {kind, {0, size.y, FromEdge - size.z / 2}, 180});
        }
    }

    void BuildBlocks() {
        constexpr std::string_view towers[] = {"needle", "glass slab", "deco steps", "ribbons", "terraces"};
        constexpr std::string_view blocks[] = {"corner block", "garden block", "balconies", "brick", "bands"};
        constexpr float lot = 42;
        const bool isDowntown = _district == District::Downtown;
        // South of the square houses stay low, with a garden between them: the sun shines in from ten to three.
        const bool isSunGate = _chunk == Int2(0, -2);
        for (int column = 0; column < 3; ++column)
            for (int row = 0; row < 3; ++row) {
                const Vec2 middle = _corner + Walls + lot * (Vec2(column, row) + 0.5f);
                const bool isCourt = column == 1 && row == 1;
                if (isSunGate && column != 1) {
                    // The side columns face west and east, away from the open middle column. A
                    // garden of lot / 2 - 16 puts the front 16 m from the middle of the lot,
                    // however deep the house is.
                    Build(row == 1 ? "garden block" : "brick", middle, Vec2(lot), column ? 3 : 1, lot / 2 - 16);
                    continue;
                }
                // South and north rows face their streets, corners included; only the lots between
                // them look west or east.
                const int faces = row == 0 ? 0 : row == 2 ? 2 : column == 0 ? 1 : 3;
                // The court in the middle and the column of the sun gate are always green and draw
                // no chance; other lots stay empty now and then.
                if (isCourt || isSunGate || _chance.Chance(isDowntown ? 0.11f : 0.07f)) {
                    PlantGrove(middle, 16, isCourt && !isDowntown ? 7 : 5);
                    constexpr float ToPavement = lot / 2 - 3;
                    // Birds sit 18 m from the middle, so 3 m inside the edge towards the street. A
                    // court has no such side.
                    if (!isCourt) LetBirdsSit(middle + Vec2(CityMap::Beyond(Int2(0), Border(faces))) * ToPavement);
                    continue;
                }
                if (isDowntown)
                    Build(Choose(towers), middle, Vec2(lot), faces, lot / 2 - 16);
                else
                    Build(Choose(blocks), middle, Vec2(lot), faces, 1);
            }
    }

    /// Quarters of villas have more and smaller lots than the others.
    void BuildGardens() {
        const bool isVillas = _chance.Chance(0.6f);
        const int lots = isVillas ? 5 : 4;
        const float lot = (Chunk - 2 * Walls) / float(lots);
        for (int column = 0; column < lots; ++column)
            for (int row = 0; row < lots; ++row) {
                const Vec2 middle = _corner + Walls + lot * (Vec2(column, row) + 0.5f);
                const bool isInner = column > 0 && column < lots - 1 && row > 0 && row < lots - 1;
                const bool isBuilt = _chance.Chance(isInner ? 0.6f : 0.96f);
                // Trees are planted over the whole lot before the house is placed; those that it
                // covers go in FellTreesInHouses.
                if (isInner) PlantGrove(middle, lot / 2 - 2, isBuilt ? 1 : 4);
                if (!isBuilt) continue;
                // The inner lots, which touch no street, fall through to the last case and face
                // east.
                const int faces = row == 0 ? 0 : row == lots - 1 ? 2 : column == 0 ? 1 : 3;
                const float kind = _chance.Value();
                // Outside the quarters of villas this makes 40 % houses, 35 % flats and 25 % rows,
                // if the values are spread evenly.
                const std::string_view design = isVillas || kind > 0.6f ? "house" : kind < 0.35f ? "flats" : "rows";
                Build(design, middle, Vec2(lot), faces, design == "house" ? 4.5f : 2);
            }
    }

    /// Long rows of sheds, with yards full of containers between them.
    void BuildHarbour() {
        constexpr int Columns = 3, Rows = 4;
        constexpr Vec2 lot((Chunk - 2 * Walls) / Columns, (Chunk - 2 * Walls) / Rows);
        for (int column = 0; column < Columns; ++column)
            for (int row = 0; row < Rows; ++row) {
                const Vec2 middle = _corner + Walls + lot * (Vec2(column, row) + 0.5f);
                if (_chance.Chance(0.8f))
                    Build(_chance.Chance(0.86f) ? "shed" : "flats", middle, lot, row % 2 ? 2 : 0, 2);
                else
                    StackContainers(middle);
            }
    }

    /// In three rows. Some stand on the one before them, and leave a gap.
    void StackContainers(Vec2 middle) {
        constexpr float High = 2.6f;
        Vec2 before(0);
        bool isBeforeFree = false;
        for (int i = 0; i < 9; ++i) {
            const Vec2 place = middle + Vec2((i % 3 - 1) * 3, (i / 3 - 1) * 7.5f);
            // A container on top takes the place of the one before it and leaves its own empty.
            // After that isBeforeFree is false, so no stack gets higher than two and nothing is
            // put over the gap. The first of a row may stand on the last of the row before.
            const bool isOnTop = _chance.Chance(0.4f) && isBeforeFree;
            Put(Container, isOnTop ? before : place, 0, 1, isOnTop ? High : 0);
            isBeforeFree = !isOnTop;
            before = place;
        }
    }

    void LetBirdsSit(Vec2 at) { _plan.Perches.push_back({{at.x, 0, at.y}, {1, 0, 0, 0}}); }

    void FurnishSquare() {
        const auto around = [](float radius, float degrees) {
            const Vec3 way = modelling::Polar(radius, engine::Radians(degrees));
            return CityMap::SquareMiddle + Vec2(way.x, way.z);
        };
        for (const float side : {-1.f, 1.f}) {  // frame what the hero sees first
            PlantTree(around(34, 180 + side * 29), 1.3f);
            PlantTree(around(50, 180 + side * 52), 1.3f);
        }
        for (int i = 0; i < 16; ++i)
            if (i < 5 || i > 10) PlantTree(around(60, 22.5f * (float(i) + 0.5f)), 1.3f);  // the hero's view stays free
        for (int i = 0; i < 8; ++i) Put(Pole, around(57, 45 * (float(i) + 0.25f)), 45 * (float(i) + 0.25f) + 90);
        // Each bench is turned by 180 degrees against its own angle on the ring: the one at 15
        // gets 195.
        for (int i = 0; i < 12; ++i) Put(Bench, around(54, float(i) * 30 + 15), float(i) * 30 + 195);
        for (int i = 0; i < 4; ++i) Put(TrashBin, around(55, float(i) * 90 + 25));
        for (const float degrees : {5.f, 85.f, 140.f, 170.f, 220.f, 275.f}) LetBirdsSit(around(24, degrees));
        for (const float side : {-1.f, 1.f})  // along the flower beds
            for (int i = 0; i < 3; ++i) {
                // Three on each side, 8 m apart at z = -46, -38 and -30 from the middle, with the
                // two rows turned away from each other.
                const Vec2 at = CityMap::SquareMiddle + Vec2(side * 11.7f, -46 + 8 * i);
                _plan.Furniture.push_back({Furniture::Banner, {at.x, 0, at.y}, side < 0 ? 180.f : 0.f});
            }
    }

    // ---- streets ----

    /// One on each corner: who goes straight on sees it beyond the crossing.
    void PutSignals() {
        constexpr float FromStreet = 9.2f;
        for (size_t i = 0; i < std::size(Borders); ++i) {
            const Border border = Borders[i], next = Borders[(i + 1) % 4];  // the corner between them
            // A corner counts as a crossing only when both of its borders have a street.
            if (!CityMap::HasStreet(_chunk, border) || !CityMap::HasStreet(_chunk, next)) continue;
            // `along` counts from the low end of a border. South meets west at that end, but west
            // meets north at the far one, so there the distance is taken from Chunk.
            const bool isFarEnd = border == Border::North || border == Border::West;
            const Vec2 at = CityMap::Beside(_chunk, border, isFarEnd ? Chunk - FromStreet : FromStreet, FromStreet);
            _plan.Furniture.push_back({Furniture::Signal, {at.x, 0, at.y}, 180 + 90 * float(i)});
        }
    }

    void LineStreet(Border border) {
        constexpr int TreesAndLamps = 7, Bays = 7;
        constexpr float ParkedTurns[] = {270, 0, 90, 180};     // in the direction of their lane
        const float lampTurn = ToStreet[size_t(border)] - 90;  // its arm reaches over the road
        // Places are at 21, 39, 57 and so on to 129: even ones get trees, odd ones lamps. The
        // harbour keeps its lamps and goes without trees, and below a station both are left out.
        for (int i = 0; i < TreesAndLamps; ++i) {
            const float along = 21 + 18 * float(i);
            const Vec2 at = CityMap::Beside(_chunk, border, along, CityMap::Trees);
            if (Dressing::IsUnderStation(at)) continue;
            if (i % 2)
                Put(Pole, CityMap::Beside(_chunk, border, along, CityMap::Trees - 0.5f), lampTurn);
            else if (_use != Use::Harbour)
                PlantTree(at, _district == District::Downtown ? 1.15f : 1);
        }
        for (int i = 0; i < 2 * Bays; ++i) {
            // Seven bays from each end, the first at 20, 28 up to 68 and the others counted back
            // from Chunk - 20, so the middle of the street stays free of parked cars.
            const float along = i < Bays ? 20 + 8 * float(i) : Chunk - 20 - 8 * float(i - Bays);
            const Vec2 at = CityMap::Beside(_chunk, border, along, CityMap::Parking);
            _plan.ParkingBays.push_back({{at.x, 0, at.y}, engine::AngleAxis(ParkedTurns[size_t(border)], engine::Up)});
        }
    }

    /// The same kit on all four sides of a chunk tells in which quarter one is. Trees stand at 21 + 36 k metres, lamps
    /// halfway between them.
    void FurnishPavement(Border border) {
        constexpr float AtKerb = CityMap::Trees, AtWall = CityMap::Walls + 0.5f;
        // The middle of the street in city coordinates. Its larger one equals RailSide only where
        // the street is part of the square that the railway follows; a street on the same line but
        // farther out has a larger other coordinate and keeps its furniture.
        const Vec2 onStreet = glm::abs(CityMap::Beside(_chunk, border, Chunk / 2, 0));
        if (std::max(onStreet.x, onStreet.y) == CityMap::RailSide) return;  // narrow below the railway
        if (_use == Use::Harbour) {
            Put(Dumpster, border, 74, 13, 0, 1.1f);
            Put(GarbageBag, border, 76.4f, 12.9f, 40);
            Put(GarbageBag, border, 77.4f, 13.2f, 120);
        } else if (_district == District::Downtown) {  // before the towers is room
            constexpr float Forecourt = 14.2f;
            for (const float along : {26.f, 33.f, 40.f, 112.f, 119.f})
                Put(Furniture::Planter, border, along, Forecourt);
            Put(Furniture::Kiosk, border, 60 + 16 * _chance.Value(), Forecourt);
            Put(Bench, border, 48, Forecourt);
            Put(TrashBin, border, 51, Forecourt);
            Put(FireHydrant, border, 96, 9);
            Put(MailBox, border, 108, 9.2f);
            LetBirdsSit(CityMap::Beside(_chunk, border, 87, Forecourt));
        } else if (_district == District::Midtown) {
            // With a draw of 0 the four tables stand at 24.6, 28.2, 31.8 and 35.4, which leaves
            // 3.6 m both to the tree at 21 and to the lamp at 39.
            const float cafe = 24.6f + 18 * float(_chance.Range(0, 5));  // from one trunk or lamp to the next
            for (int i = 0; i < 4; ++i) {
                Put(Umbrella, border, cafe + 3.6f * float(i), AtKerb);
                Put(Furniture::CafeTable, border, cafe + 3.6f * float(i), AtKerb);
            }
            for (const float along : {cafe - 3, cafe + 14}) Put(Furniture::FlowerBox, border, along, AtWall);
            // Pennants hang over the middle of a street that two chunks share. Only the south and
            // west borders put them up, or they would hang there twice. 39 and 75 are places of
            // lamps.
            if (border == Border::South || border == Border::West)
                for (const float lamp : {39.f, 75.f}) Put(Furniture::Pennants, border, lamp, 0);
            Put(Bench, border, 116, AtKerb, 180);
            Put(FireHydrant, border, 122, 9);
            Put(MailBox, border, 125, 9.2f);
        } else {
            // Drawn once for each border, so that hedge and fence do not mix within a row. Their
            // pieces differ in length, hence the two steps.
            const StaticRendererType edge = _chance.Chance(0.5f) ? Hedge : Fence;
            for (int i = 0; i < 6; ++i) Put(edge, border, 24 + (edge == Hedge ? 3.05f : 2.55f) * float(i), AtWall);
            for (int i = 0; i < 2; ++i) Put(Bush, border, 98 + 3.6f * float(i), 13, 50 * float(i), 1.4f);
            Put(MailBox, border, 60, 9.2f, 0, 0.9f);
            Put(Furniture::FlowerBox, border, 80, AtWall);
        }
    }

    /// Groves reach over the edges of their lots.
    void FellTreesInHouses(size_t firstProp, size_t firstBuilding) {
        constexpr float Room = 1;
        const std::span buildings = std::span(_plan.Buildings).subspan(firstBuilding);
        // A tree falls when it is nearer than half the house plus 1 m on both axes. For halves of
        // 8 and 12, one at (8.5, 5) goes and one at (9.5, 5) stays.
        const auto isInHouse = [&](const CityPlan::Prop& prop) {
            return prop.Kind == Tree && std::ranges::any_of(buildings, [&](const CityPlan::Building& building) {
                       const Vec2 away(prop.Place.x - building.Place.x, prop.Place.z - building.Place.z);
                       return glm::all(glm::lessThan(glm::abs(away), building.HalfSize() + Room));
                   });
        };
        // Starts at the first prop of this chunk, so the entries of earlier chunks keep their
        // places.
        const auto first = _plan.Props.begin() + std::ptrdiff_t(firstProp);
        _plan.Props.erase(std::remove_if(first, _plan.Props.end(), isInHouse), _plan.Props.end());
    }

    /// Not where houses stand so close that nobody gets between them.
    void AddShortCut(size_t firstBuilding) {
        constexpr float Room = 1.5f;
        const std::span buildings = std::span(_plan.Buildings).subspan(firstBuilding);
        // Tries the way north first, then the way east, and takes the first that is free; if
        // neither is, the block gets none.
        for (const int across : {0, 1}) {
            const auto stands = [&](const CityPlan::Building& building) {
                const float at = (across ? building.Place.z : building.Place.x) - _corner[across];
                const float half = building.HalfSize()[across] + Room;
                // Both lanes run through the whole block, so one house in either of them is
                // enough. A house at 33 with a half of 20 reaches 21.5 with its room, and the lane
                // at 54 is only 21 away, so it blocks the way.
                return std::abs(at - LaneInBlock) < half || std::abs(at - Chunk + LaneInBlock) < half;
            };
            if (std::ranges::any_of(buildings, stands)) continue;
            return _plan.Paths.push_back(ShortCut(_chunk, across == 1));
        }
    }

    CityPlan& _plan;
    // Every draw moves on the sequence for the rest of the chunk: one more or one less changes
    // everything that is planned after it there.
    RandomSource _chance;
    Int2 _chunk;
    Vec2 _corner;
    District _district;
    Use _use;
};

}  // namespace

Vec2 CityPlan::Building::HalfSize() const {
    const Vec3 half = BuildingDesigns()[size_t(Design)].Size() / 2.f;
    // Odd quarter turns swap width and depth: a design of 20 by 30 gives (10, 15), or (15, 10)
    // when turned once.
    return QuarterTurns % 2 ? Vec2(half.z, half.x) : Vec2(half.x, half.z);
}

CityPlan CityPlan::Of(Int2 first, Int2 end) {
    CityPlan plan;
    for (int z = first.y; z < end.y; ++z)
        for (int x = first.x; x < end.x; ++x) Planner(plan, {x, z}).Fill();
    // Made for the whole rectangle and not chunk by chunk, because rounds go about several chunks
    // and must end inside it.
    const std::vector<CityPath> streets = StreetPaths(first, end);
    plan.Paths.insert(plan.Paths.end(), streets.begin(), streets.end());
    return plan;
}

const CityPlan& CityPlan::Whole() {
    // Built on the first call and shared by all later ones; the language runs this initialiser
    // once even when several threads ask. Dressing starts only when each chunk is filled, as it
    // works on the finished plan.
    static const CityPlan whole = [] {
        CityPlan plan = Of(Int2(CityMap::FirstChunk), Int2(CityMap::EndChunk));
        Dressing(plan).DressAll();
        const std::vector<CityPath> others = OtherPaths();
        plan.Paths.insert(plan.Paths.end(), others.begin(), others.end());
        return plan;
    }();
    return whole;
}

}  // namespace content
