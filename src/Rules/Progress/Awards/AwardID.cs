using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Awards for fixed events, stated among the catalogue's values.</summary>
public enum AwardID
{
    GreatCatch,
    LevelUp,
    TidehaulMedium,
    TidehaulLarge,
    TidehaulMonster,
    TidehaulLegendary,
}

public static class AwardIDAdditions
{
    static readonly string[] Paths =
    [
        "Awards.GreatCatch",
        "Awards.LevelUp",
        "Awards.Tidehaul.Medium",
        "Awards.Tidehaul.Large",
        "Awards.Tidehaul.Monster",
        "Awards.Tidehaul.Legendary",
    ];

    /// <summary>The path of an award among the catalogue's values; null for one that names no event.</summary>
    public static string? VeveduZozPath(this AwardID id) => Paths.ElementAtOrDefault((int)id);

    public static AwardData GetAwardData(this AwardID id, ISaveGameBase saveGame)
    {
        var context = new EvaluatorVariables();
        saveGame.AddToContext(context);
        context["pct"] = 1;
        AwardData? data = null;
        return id.GetAwardData(context, ref data);
    }

    /// <summary>Adds the award to `data`. The context must have what the amounts depend on.</summary>
    public static AwardData GetAwardData(this AwardID id, EvaluatorVariables context, ref AwardData? data)
    {
        data ??= [];
        if (id.VeveduZozPath() is not { } path)
            return data;
        var values = VeveduZoz.Instance;
        return data.AddBasicCurrency(values.GetIntValue(path + ".Basic", context, 0))
            .AddPremiumCurrency(values.GetIntValue(path + ".Premium", context, 0))
            .AddPrestor(values.GetIntValue(path + ".Reputation", context, 0));
    }
}
