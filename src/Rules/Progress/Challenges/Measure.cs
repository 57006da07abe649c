using System.Globalization;

namespace Halvik;

/// <summary>The words for amounts of one kind. Large amounts are told in a larger unit.</summary>
public sealed record Measure(string One, string Many, int Size, int FirstPlural, string GreatOne, string GreatMany)
{
    /// <summary>The ton has 1600 pounds here, so that it is reached sooner.</summary>
    public static readonly Measure Weight = new("pound", "pounds", 1600, 1680, "ton", "tons");
    public static readonly Measure Length = new("foot", "feet", 5280, 5544, "mile", "miles");

    public (string Amount, string Unit) Describe(int amount, bool useAlternativeUnits)
    {
        if (amount < Size || !useAlternativeUnits)
            return (amount.ToString(CultureInfo.CurrentCulture), amount == 1 ? One : Many);
        return amount < FirstPlural ? ("1", GreatOne) : ((amount / (float)Size).ToString("0.#", CultureInfo.CurrentCulture), GreatMany);
    }
}
