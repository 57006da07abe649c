using Halvik.Content;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>The catalogue as its sources stand now, without packing it.</summary>
public static class SourceCatalogue
{
    /// <summary>Reads the catalogue and makes it the current one, so that everything that asks for the catalogue gets it.</summary>
    public static VeveduZoz Load()
    {
        var printed = EngineLog.PrintFrom;
        // The checks report what is wrong, so the log need not.
        EngineLog.PrintFrom = LogLevel.Exception;
        try
        {
            VeveduZoz.Loader.LoadCustomData(Json.ParseObject(CatalogueSources.Merge(ContentFolder.Path).ToJsonString()));
            return VeveduZoz.Instance;
        }
        catch (ContentException e)
        {
            throw new InvalidDataException(e.Message, e);
        }
        finally
        {
            EngineLog.PrintFrom = printed;
        }
    }

    /// <summary>Every list of the catalogue by the name that the commands give it.</summary>
    public static IEnumerable<(string Name, ICheckedDatabase Items)> Databases(VeveduZoz catalogue) =>
        [
            ("inventory", catalogue.Inventory),
            ("expirables", catalogue.Expirables),
            ("iap", catalogue.InAppPurchases),
            ("store", catalogue.Store),
            ("codes", catalogue.UniversalCodes),
            ("fish", catalogue.Fish),
            ("lakes", catalogue.Lakes),
            ("locations", catalogue.LakeLocations),
            ("challenges", catalogue.Challenges),
            ("halvikReport", catalogue.WeeklyLakeBonuses),
            ("ticker", catalogue.Hints),
            ("actions.catch", catalogue.AfterCatchActions),
            ("actions.outing", catalogue.AfterOutingActions),
            ("actions.tournament", catalogue.AfterTournamentActions),
            ("awards.dailySpin", catalogue.DailySpin),
            ("awards.auto", catalogue.AutoAwards),
        ];
}
