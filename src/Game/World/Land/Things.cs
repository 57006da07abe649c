using System.Globalization;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Puts single things of a place's record where they stand: buildings, birds, logs, and plants for the foreground.
sealed class Things(LakeGround ground, Planting planting)
{
    /// Buildings and whatever else never moves.
    public MeshBuilder Mesh { get; } = new();

    /// "kind x z bearing size"
    public void Put(string thing)
    {
        var words = thing.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = Array.ConvertAll(words[1..], word => float.Parse(word, CultureInfo.InvariantCulture));
        var (x, z, bearing, size) = (numbers[0], numbers[1], numbers.Length > 2 ? numbers[2] : 0, numbers.Length > 3 ? numbers[3] : 1);
        var land = ground.HeightAt(x, z);
        switch (words[0])
        {
            case "cabin": Stand(MathF.Max(.35f, land), Buildings.Cabin); break;
            case "hut": Stand(MathF.Max(.1f, land) - .1f, mesh => Buildings.Hut(mesh, (int)(MathF.Abs(x) + MathF.Abs(z)))); break;
            case "lodge": Stand(MathF.Max(.3f, land) - .1f, Buildings.Lodge); break;
            case "pier": Stand(0, mesh => Buildings.Pier(mesh, size), scaled: false); break;
            case "dock": Stand(0, mesh => Buildings.Dock(mesh, size), scaled: false); break;
            case "lighthouse": Stand(MathF.Max(0, land) - .2f, Buildings.Lighthouse); break;
            case "rig": Stand(0, Buildings.Rig); break;
            case "sailboat": Stand(0, mesh => Buildings.Sailboat(mesh, (int)MathF.Abs(x))); break;
            case "log": Stand(.05f, mesh => Rocks.Log(mesh, Vector3.Zero, new Vector3(3.4f, .25f, 2.2f), .30f)); break;
            case "heron": Stand(Wading(), mesh => Birds.Heron(mesh, white: false)); break;
            case "egret": Stand(Wading(), mesh => Birds.Heron(mesh, white: true)); break;
            case "rocks":
                for (var i = 0; i < 4; i++)
                    planting.Put("rock", x + MathF.Cos(i * 2f) * i * .45f * size, z + MathF.Sin(i * 2f) * i * .4f * size, i * 75, (1.1f - .24f * i) * size);
                break;
            default: planting.Put(words[0], x, z, bearing, size); break;
        }

        float Wading() => MathF.Max(land, -.35f);

        void Stand(float height, Action<MeshBuilder> build, bool scaled = true)
        {
            var from = Mesh.Mark;
            build(Mesh);
            Mesh.Transform(from, Matrix4x4.CreateScale(scaled ? size : 1) * Matrix4x4.CreateRotationY(bearing * Maths.ToRadians) * Matrix4x4.CreateTranslation(x, height, z));
        }
    }
}
