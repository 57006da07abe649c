/*
 * Times the writing and reading of a large save, and the comparison that finds it unchanged. Play
 * fills a new game with catches and purchases, then keeps both its stored form and its record as
 * text. Encode starts from the game, Decode from the record, and Pause compares the game with the
 * stored form, so the game must stay as Play left it.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Benchmarks;

/// <summary>
/// The save of somebody who has played for years: 2,000 catches, 500 purchases. `Pause` is what a pause costs when nothing changed.
/// </summary>
[MemoryDiagnoser]
public class SaveBenchmark
{
    const int Catches = 2000,
        Purchases = 500;

    SaveGame game = null!;
    MainData stored = null!;
    string record = "";

    [GlobalSetup]
    public void Play()
    {
        FreshStart.Now();
        EngineLog.PrintFrom = LogLevel.Exception;
        game = SaveGame.CreateNew();
        var species = VeveduZoz.Instance.Fish.ToArray();
        var places = VeveduZoz.Instance.LakeLocations.ToArray();
        var date = new DateTime(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        for (var i = 0; i < Catches; i++)
        {
            // Species, level and fraction change with the index: catch 1,000 has level 1 and
            // fraction 0.5.
            var fish = new FishEntry(species[i % species.Length], new FishSize((FishSize.Level)(i % 3), i / (float)Catches));
            game.GameData.Fish.InterestingFish.Add(
                new(fish, null, date.AddMinutes(i * 7))
                {
                    Lure = "lure_SlateFin",
                    Rod = "rod_spinner1",
                    Reel = "reel_spinner1",
                    Line = "line_strandix4",
                    Location = places[i % places.Length].ID,
                }
            );
        }
        // The padded number gives each purchase its own ID, and the amounts go round from 1 to 4.
        for (var i = 0; i < Purchases; i++)
            game.Transactions.AddTransaction(
                new(game, $"sale-{i:0000000000}", date.AddHours(i))
                {
                    Contents = new AwardData().AddCurrency(CurrencyType.Premium, 5).AddInventory("lure_SlateFin", 1 + i % 4),
                }
            );
        // Taken only after all catches and purchases are in, or Pause would find a difference.
        stored = new(game, SaveRecords.NewMetadata());
        record = SaveRecords.Write(stored);
        Console.WriteLine(
            $"// {stored.Entries.Sum(entry => entry.Value.Length):N0} bytes of JSON, {record.Length:N0} characters in the record"
        );
    }

    [Benchmark]
    public string Encode() => SaveRecords.Write(game);

    [Benchmark]
    public SaveGame? Decode()
    {
        SaveRecords.Read(record, out SaveGame? read);
        return read;
    }

    /// <summary>
    /// The metadata is made anew on each call, so the comparison has to leave it out.
    /// </summary>
    [Benchmark]
    public bool Pause() => new MainData(game, SaveRecords.NewMetadata()).DataIdenticalExceptMetadata(stored);
}
