/*
 * Describes the plants, stones and sunken shapes that can be placed at a lake: how a model is
 * built, from how far it is seen and where it stands. All maps a name to its description. Large,
 * Conifer, Leafy and Flower supply the values that a group has in common, and entries change some
 * of them through `with`. Model does its work only when called, and its last argument asks for the
 * fine or the plain mesh. PlantField reads the distances, sizes and switches to choose shaders and
 * to decide what is drawn, and how finely.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>What a plant of the records is made of and where it can stand.</summary>
public sealed record PlantKind
{
    /// <summary>
    /// Where a kind stands. PlantField looks at it as well: a kind on the floor that shows one side
    /// only gets the shader with caustics, unless it floats or is large.
    /// </summary>
    public enum Home
    {
        /// <summary>
        /// The first value and so the default: an entry that sets no Where stands on land.
        /// </summary>
        Land,
        /// <summary>
        /// For what grows out of the water or lies on it, such as reeds, cypresses and pads.
        /// </summary>
        Water,
        /// <summary>
        /// For what stands on the lake floor, from weed and coral to the shapes made by Large.
        /// </summary>
        Floor,
    }

    /// <summary>Builds a model from the number of its variant, the place that it grows at, and whether it is seen from near.</summary>
    public required Func<int, LakePlace, bool, MeshBuilder> Model { get; init; }
    /// <summary>
    /// Model expects a number from 0 to one below this. Before raising it, look at the model:
    /// Conifer has shapes for three variants, and the reeds pass 26 - v * 6, which is negative from
    /// variant 5 on.
    /// </summary>
    public int Variants { get; init; } = 2;
    /// <summary>
    /// Left out by the land kinds, as Home.Land is the default.
    /// </summary>
    public Home Where { get; init; }

    /// <summary>Metres up to which the fine model is shown.</summary>
    public float Near { get; init; } = 15;

    /// <summary>Metres beyond which the plant is not drawn.</summary>
    public float Sight { get; init; } = 400;

    /// <summary>Metres that trees keep from each other, from the boat and from the line of sight.</summary>
    public float Apart { get; init; }

    /// <summary>Whether the far ones sway by less than a pixel in some frames.</summary>
    public bool RestsFarOff { get; init; }

    /// <summary>Whether the plant is small, and so grows only where the player comes near.</summary>
    public bool Small { get; init; }

    /// <summary>
    /// Turns off culling, so that single leaves and blades can be seen from behind. Models that are
    /// closed switch it off and spare the painting of their back sides.
    /// </summary>
    public bool BothSides { get; init; } = true;
    /// <summary>
    /// PlantField mirrors such a kind up to 60 m, with its far model. For other kinds it keeps no
    /// room for mirrored plants, so their fields must stay out of the reflection pass.
    /// </summary>
    public bool Mirrored { get; init; } = true;
    /// <summary>
    /// Selects the shader for things afloat, ahead of what IsLarge and Where would select.
    /// </summary>
    public bool Floats { get; init; }

    /// <summary>Whether the plant fades close to the camera. Stone and wood don't, since one would see that they are hollow.</summary>
    public bool Fades { get; init; } = true;

    /// <summary>One of the `SunkenShapes`: as high as the water is deep, apart from the others, and never before lure or fish.</summary>
    public bool IsLarge { get; init; }

    /// <summary>The radius of a large shape that is solid, in metres.</summary>
    public float Girth { get; init; }

    /// <summary>How much of its size lies in the ground.</summary>
    public float Sunk { get; init; } = .04f;

    /// <summary>Whether the plants stand in rows that all face the same way.</summary>
    public bool Upright { get; init; }
    /// <summary>
    /// PlantField does not use this for its bounding balls; it takes the width from the matrix of
    /// each plant.
    /// </summary>
    public float Width { get; init; } = 1;
    /// <summary>
    /// Height of the model at a scale of 1, from which PlantField makes the ball that it culls by.
    /// Weed of scale 1 and Height 3 has its centre 1.5 m up and a radius of 1.65 m. With too low a
    /// value a plant would vanish while its top is still in view.
    /// </summary>
    public float Height { get; init; } = 1;

    /// <summary>
    /// The entries are made once, but their lambdas run when a model is built, so grass, rock and
    /// pillar take their colours from the place passed then. The number added to v keeps kinds with
    /// the same builder apart: redmaple passes 1 and 2, oak 4 and 5, willow 7 and 8. A name entered
    /// twice gives no error, as the later entry replaces the earlier one. Where a place has no
    /// cliffs, pillar and wall use its first two rock colours.
    /// </summary>
    public static readonly Dictionary<string, PlantKind> All = new()
    {
        ["conifer"] = Conifer("#123630", "#3E7A52", "#9DBB5E"),
        ["snowfir"] = Conifer("#1B3D42", "#5E8A84", "#F2F8F8"),
        ["bluespruce"] = Conifer("#1E4450", "#5B8C93", "#B5D0C6"),
        ["larch"] = Conifer("#6A7026", "#C0AA42", "#F4DA78"),
        ["greenlarch"] = Conifer("#4F7030", "#98AE4A", "#DCD873"),
        ["birch"] = Leafy((v, near) => LeafTrees.Birch(v + 1, Hex("#4F7F3A"), Hex("#A9C45B"), near)),
        ["goldbirch"] = Leafy((v, near) => LeafTrees.Birch(v + 3, Hex("#A9862F"), Hex("#F0C452"), near)),
        ["redmaple"] = Leafy((v, near) => LeafTrees.Oak(v + 1, Hex("#8E2F22"), Hex("#F08A3C"), near)) with { Width = 1.15f },
        ["oak"] = Leafy((v, near) => LeafTrees.Oak(v + 4, Hex("#355A2E"), Hex("#92B04E"), near)) with { Width = 1.15f },
        ["willow"] = Leafy((v, near) => LeafTrees.Oak(v + 7, Hex("#5A7A3A"), Hex("#C4CE74"), near)) with { Width = 1.25f },
        ["jungle"] = Leafy((v, near) => LeafTrees.Oak(v + 10, Hex("#1C4A2C"), Hex("#5E9C44"), near)) with { Width = 1.2f, Apart = 1.4f },
        ["mangrove"] = Leafy((v, near) => WarmTrees.Mangrove(v + 1, near)) with { Width = 1.5f, Apart = 1.6f, Sunk = 0 },
        ["vines"] = new()
        {
            Model = (v, _, near) => SmallPlants.Vine(v + 1, near),
            Near = 16,
            Sight = 130,
            Mirrored = false,
            Height = 1.6f,
            Upright = true,
        },
        ["acacia"] = Leafy((v, near) => LeafTrees.Juniper(v + 5, near)) with { Width = 1.6f, Apart = 2.6f },
        ["juniper"] = Leafy((v, near) => LeafTrees.Juniper(v + 1, near)) with { Near = 15, Width = 1.15f },
        ["palm"] = Leafy((v, near) => WarmTrees.Palm(v + 1, near)) with { Variants = 3, Near = 42, BothSides = true, RestsFarOff = false },
        ["cypress"] = Leafy((v, near) => WarmTrees.Cypress(v + 1, near)) with
        {
            Variants = 3,
            Near = 21,
            Apart = 3,
            BothSides = true,
            Where = Home.Water,
            RestsFarOff = false,
        },
        ["knees"] = new()
        {
            Model = (v, _, near) => WarmTrees.Knees(v + 1, near),
            Near = 20,
            Sight = 60,
            BothSides = false,
            Fades = false,
            Sunk = 0,
            Height = .6f,
            Where = Home.Water,
        },
        ["grass"] = new()
        {
            Model = (v, p, _) => SmallPlants.Grass(v + 1, Mix(Hex("#5E7F3A"), p.Soil[2] * .8f, .5f), Mix(Hex("#9DB552"), p.Soil[3], .5f)),
            Small = true,
            Sight = 45,
            Mirrored = false,
            Height = .6f,
        },
        ["sage"] = Flower((v, near) => SmallPlants.Sage(v + 1, near)) with { Near = 9, Sight = 60 },
        ["lupins"] = Flower((v, near) => SmallPlants.Lupins(v + 1, Hex("#7A5CC8"), Hex("#C49AE8"), near)),
        ["fireweed"] = Flower((v, near) => SmallPlants.Lupins(v + 4, Hex("#B03A7A"), Hex("#F08AB8"), near)),
        ["daisies"] = Flower((v, near) => SmallPlants.Daisies(v + 4, Vector3.One, Hex("#FFF1C8"), near)),
        ["arnica"] = Flower((v, near) => SmallPlants.Daisies(v + 7, Hex("#F7B32E"), Hex("#FFE27A"), near)),
        ["pinks"] = Flower((v, near) => SmallPlants.Daisies(v + 10, Hex("#E4577C"), Hex("#FFB0B8"), near)),
        ["rock"] = new()
        {
            Model = (v, p, near) => Rocks.Build(v + 1, p.Rock, near),
            Variants = 3,
            Near = 16,
            Sight = 130,
            BothSides = false,
            Fades = false,
            Sunk = .12f,
            Height = .7f,
        },
        ["reeds"] = new()
        {
            Model = (v, _, near) => WaterPlants.Reeds(v + 1, near ? 26 - v * 6 : 10 - v, near),
            Near = 13,
            Sight = 95,
            Height = 1.8f,
            Where = Home.Water,
        },
        ["pads"] = new()
        {
            Model = (v, _, near) => WaterPlants.Pads(v + 1, near),
            Near = 14,
            Sight = 75,
            BothSides = false,
            Fades = false,
            Mirrored = false,
            Floats = true,
            Height = .3f,
            Where = Home.Water,
        },
        ["weed"] = new()
        {
            Model = (v, _, near) => WaterPlants.Weed(v + 1, ribbons: v % 2 == 0, Hex("#2E5B3A"), Hex("#7FB04E"), near),
            Variants = 3,
            Near = 7,
            Sight = 32,
            Sunk = 0,
            Height = 3,
            Where = Home.Floor,
        },
        ["kelp"] = new()
        {
            Model = (v, _, near) => WaterPlants.Weed(v + 5, ribbons: true, Hex("#5A5A2A"), Hex("#B8A24A"), near),
            Near = 7,
            Sight = 32,
            Sunk = 0,
            Height = 3,
            Where = Home.Floor,
        },
        ["coral"] = new()
        {
            Model = (v, _, near) => Corals.Build(v + 1, near),
            Variants = 4,
            Near = 8,
            Sight = 32,
            Sunk = .05f,
            Height = 1,
            Where = Home.Floor,
        },
        ["boulder"] = new()
        {
            Model = (v, p, near) => Rocks.Build(v + 1, p.Rock, near),
            Variants = 3,
            Near = 9,
            Sight = 40,
            BothSides = false,
            Fades = false,
            Sunk = .15f,
            Height = .7f,
            Where = Home.Floor,
        },
        ["sunkenlog"] = new()
        {
            Model = (v, _, _) => SunkenLog(v),
            Near = 9,
            Sight = 40,
            BothSides = false,
            Fades = false,
            Sunk = 0,
            Height = 1,
            Width = 1,
            Where = Home.Floor,
        },
        ["trunk"] = Large((v, _) => SunkenShapes.Trunk(v + 1)) with { Girth = .9f },
        ["snag"] = Large((v, _) => SunkenShapes.Snag(v + 1, Hex("#6A4E38"))),
        ["palesnag"] = Large((v, _) => SunkenShapes.Snag(v + 4, Hex("#D8CCB4"))),
        ["roots"] = Large((v, _) => SunkenShapes.Roots(v + 1, Hex("#8A5238"))),
        ["pillar"] = Large((v, p) => SunkenShapes.Pillar(v + 1, p.Cliffs?.Colours ?? p.Rock[..2], 1.9f)) with { Girth = 1.8f },
        ["wall"] = Large((v, p) => SunkenShapes.Pillar(v + 3, p.Cliffs?.Colours ?? p.Rock[..2], 3.6f)) with { Girth = 3.4f },
        ["heap"] = Large((v, p) => SunkenShapes.Heap(v + 1, p.Rock)) with { Girth = 3 },
        ["reef"] = Large((v, _) => SunkenShapes.Reef(v + 1)) with { Girth = 2.4f },
        ["pilings"] = Large((v, _) => SunkenShapes.Pilings(v + 1)),
        ["riglegs"] = Large((_, _) => SunkenShapes.RigLegs()) with { Variants = 1 },
        ["hulk"] = Large((_, _) => SunkenShapes.Hulk(Hex("#94583A"))) with { Variants = 1, Height = 14 },
        ["stupa"] = Large((_, _) => SunkenShapes.Stupa()) with { Variants = 1, Girth = 1.8f },
        ["keel"] = Large((v, _) => SunkenShapes.Keel(v + 1)) with { Girth = 2.4f },
        ["giantkelp"] = Large((v, _) => SunkenShapes.Kelp(v + 1, Hex("#2C3214"), Hex("#7E6C26"))) with { BothSides = true },
        ["pondweed"] = Large((v, _) => SunkenShapes.Stems(v + 3, 7, Hex("#1E5A2E"), Hex("#7FC04A"), leaf: .62f, pad: 0)) with
        {
            BothSides = true,
        },
        ["canes"] = Large((v, _) => SunkenShapes.Stems(v + 5, 26, Hex("#5A7030"), Hex("#E0D078"), leaf: 0, pad: 0)),
        ["lilystems"] = Large((v, _) => SunkenShapes.Stems(v + 7, 6, Hex("#7A2E3A"), Hex("#4E8A34"), leaf: 0, pad: 1.1f)),
    };

    /// <summary>
    /// The model is not told whether it is near, so the fine and the plain mesh are alike and
    /// crossing Near changes nothing visible. Height is the full depth, which the hulk replaces by
    /// its own. Entries with a solid body add a Girth; open ones such as snag and pilings leave it
    /// at 0.
    /// </summary>
    static PlantKind Large(Func<int, LakePlace, MeshBuilder> model) =>
        new()
        {
            Model = (v, place, _) => model(v, place),
            IsLarge = true,
            Sight = 36,
            BothSides = false,
            Sunk = 0,
            Height = SunkenShapes.Depth,
            Where = Home.Floor,
        };

    /// <summary>
    /// The three colours go to the builder in the order dark, bright, tips, for fine and plain
    /// models alike.
    /// </summary>
    static PlantKind Conifer(string dark, string bright, string tips)
    {
        // Read once for each kind and kept by the lambda below, so all its models share this array
        // and no builder may change it.
        Vector3[] colours = [Hex(dark), Hex(bright), Hex(tips)];
        (int Skirts, int Points, float Width)[] shapes = [(12, 9, .175f), (11, 10, .205f), (13, 8, .135f)];
        // Variants must not exceed the number of shapes, since v is the index into them. Plain
        // models have 6 skirts of 5 points in each variant and are .013 wider than the fine ones:
        // .188 instead of .175 for variant 0.
        return new()
        {
            Model = (v, _, near) =>
                near
                    ? Conifers.Build(v + 1, shapes[v].Skirts, shapes[v].Points, shapes[v].Width, colours, near: true)
                    : Conifers.Build(v + 1, 6, 5, shapes[v].Width + .013f, colours, near: false),
            Variants = 3,
            Near = 26,
            Apart = 1.5f,
            BothSides = false,
            RestsFarOff = true,
            Width = 1.1f,
        };
    }

    /// <summary>
    /// The place is not handed on, so these trees have the same colours at each lake. Palm and
    /// cypress show both sides and switch RestsFarOff off, so that PlantField draws their far
    /// plants along with the near ones and not through a second renderer.
    /// </summary>
    static PlantKind Leafy(Func<int, bool, MeshBuilder> model) =>
        new()
        {
            Model = (v, _, near) => model(v, near),
            Near = 30,
            Apart = 1.5f,
            BothSides = false,
            RestsFarOff = true,
        };

    /// <summary>
    /// At usual detail a plant first seen within 7.5 m is fine. PlantField then makes it plain only
    /// past 9.75 m and fine again only below 5.6 m, so it does not flicker at the border. Sage
    /// moves both distances outwards.
    /// </summary>
    static PlantKind Flower(Func<int, bool, MeshBuilder> model) =>
        new()
        {
            Model = (v, _, near) => model(v, near),
            Small = true,
            Near = 7.5f,
            Sight = 42,
            Mirrored = false,
            Height = .6f,
        };

    /// <summary>
    /// Used for the fine and the plain mesh alike, as its entry ignores that argument.
    /// </summary>
    static MeshBuilder SunkenLog(int variant)
    {
        var mesh = new MeshBuilder();
        // The variant lifts the first end only, to .25 m for 0 and .45 m for 1, while the other
        // stays at .15 m, so the second log lies at a steeper tilt.
        Rocks.Log(mesh, new Vector3(-2.6f, .25f + .2f * variant, 0), new Vector3(2.6f, .15f, .5f), .42f);
        return mesh;
    }
}
