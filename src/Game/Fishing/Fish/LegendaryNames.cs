/*
 * Makes a name by joining a random entry of First with one of Second. Words that already begin or
 * end a taken name are left out, each list on its own. A name can repeat only once both lists are
 * used up, since one unused word is enough to make it new.
 */
using Vantor.Util;

/// Names for fish that people will talk about for years.
public static class LegendaryNames
{
    static readonly string[] First =
    [
        "Action", "Angry", "Beautiful", "Big", "Big Fin", "Boastful", "Boaty", "Brave", "Braver", "Chaotic", "Chompster", "Cold",
        "Cold Eye", "Courageous", "Cranky", "Crazy", "Cunning", "Deepwater", "Dragon", "Exalted", "Famed", "Famous", "Fearsome",
        "Feisty", "Fighter", "Fighting", "Freaky", "Furious", "Giant", "Ginormous", "Glorious", "Greedy", "Green", "Grouchy",
        "HMS", "Huge", "Infamous", "Iron", "Killer", "Legendary", "Line-Breaker", "Loco", "Lone", "Lonesome", "Lucky", "Lurker",
        "Lurking", "Magnificent", "Marvelous", "Mean", "Mean Green", "Mean ol'", "Muddy", "Muncher", "Mysterious", "Mythical",
        "Ol'", "Ol' Man", "One-Eyed", "Peaceful", "Radiant", "Royal", "Savage", "Secret", "Serene", "Serious", "Sharpteeth",
        "Silent", "Slippery", "Sly", "Snappy", "Sneaky", "Southern", "Splendid", "Swifty", "The", "The One and Only",
        "The Way of the", "Trophy", "USS", "Vengeful", "Vicious", "Violent", "Voyegeur", "Wandering", "Warrior", "Watery", "Wild",
        "Wily", "Zippy",
    ];

    static readonly string[] Second =
    [
        "Aegir", "Amphitrite", "Archie", "Barnacle Bill", "Bart", "Bertha", "Big Earl", "Bill", "Bubba", "Buster", "Cassius",
        "Cecil", "Charybdis", "Chester", "Chomper", "Clyde", "Codzilla", "Cornelius", "Dagon", "Davy", "Duke", "Dutch", "Earl",
        "Edna", "Elmer", "Enki", "Ernie", "Fang", "Finley", "Fishstick", "Floyd", "Frank", "Freyja", "Gertrude", "Goliath",
        "Grendel", "Gus", "Hank", "Harold", "Hector", "Herman", "Hooktail", "Ike", "Irma", "Jasper", "Jaws McGraw", "Jormungandr",
        "Kappa", "Kraken", "Leviathan", "Loki", "Lou", "Mabel", "Maurice", "McGraw", "Melvin", "Midas", "Moby", "Mortimer",
        "Nemesis", "Neptune", "Nereus", "Nessie", "Norman", "Odin", "Old Gus", "Oscar", "Otis", "Poseidon", "Proteus", "Ralph",
        "Rex", "Rufus", "Scylla", "Selkie", "Sobek", "Stanley", "Tiamat", "Titan", "Triton", "Tubbs", "Umibozu", "Ursula", "Vern",
        "Walter", "Wanda", "Wilbur", "Zelda", "Zeus",
    ];

    /// Avoids the words of the names that are taken, as long as there are others.
    public static string Random(IReadOnlyCollection<string> existingNames)
    {
        // Compares by prefix, not by whole word, so one name can rule out several entries: "Big
        // Fin Moby" takes away both "Big Fin" and "Big", and "Braver Moby" also takes "Brave".
        var first = First.Where(word => !existingNames.Any(name => name.StartsWith(word, StringComparison.Ordinal))).ToList();
        // The same from the end: "Lucky Old Gus" takes away "Old Gus" and "Gus".
        var second = Second.Where(word => !existingNames.Any(name => name.EndsWith(word, StringComparison.Ordinal))).ToList();
        return $"{Pick(first, First)} {Pick(second, Second)}";
    }

    /// <summary>
    /// Falls back to the whole list when no word is left, so there is always something to draw and
    /// the result is not null.
    /// </summary>
    static string Pick(List<string> left, string[] all) => (left.Count > 0 ? left : [.. all]).RandomElement()!;
}
