namespace Halvik.Content.Sound;

/// <summary>A smooth random curve between -1 and 1 that ends where it began: gusts of wind, an unsteady hand.</summary>
static class Wander
{
    public static float[] Curve(int length, double turnsPerSecond, Dice dice)
    {
        var turns = Math.Max(3, (int)Math.Round(turnsPerSecond * length / Stereo.Rate));
        var points = new double[turns];
        for (var i = 0; i < turns; i++)
            points[i] = dice.Swing();
        var curve = new float[length];
        for (var i = 0; i < length; i++)
        {
            var place = (double)i * turns / length;
            var from = (int)place;
            var t = place - from;
            t = t * t * (3 - 2 * t);
            curve[i] = (float)(points[from % turns] * (1 - t) + points[(from + 1) % turns] * t);
        }
        return curve;
    }
}
