/*
 * Checks that expressions reach C# objects just through the member names published with HostTypes.
 * The constructor publishes two types, puts the boat into the context and tells the parser its
 * type; Value then parses and evaluates a text, giving null when it is refused.
 */
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class HostTypeTests : CleanTest
{
    public struct Spot
    {
        public float Depth;
    }

    public class Boat
    {
        public Spot Spot;
        public int Seats { get; set; } = 2;
        public string Name { get; } = "Otter";
        public string Secret => "hidden";

        public double Row(double strokes) => strokes * 3;
    }

    readonly EvaluatorVariables context = new();
    readonly Boat boat = new();

    public HostTypeTests()
    {
        HostTypes.Publish<Boat>("Spot", "Seats", "Name", "Row");
        HostTypes.Publish<Spot>("Depth");
        context.SetContextValue("$boat", boat);
        // Must be off so that the type set next is kept for parsing. The flag is static, so
        // Dispose turns it back on for other tests.
        ExpressionParser.ShouldClearSuspectedContextValueTypes = false;
        ExpressionParser.SetSuspectedContextValueType("$boat", typeof(Boat));
    }

    public override void Dispose()
    {
        ExpressionParser.ShouldClearSuspectedContextValueTypes = true;
        base.Dispose();
    }

    object? Value(string infix) => ExpressionParser.ParseInfixToExpression(infix, logErrors: false)?.GetValue(context);

    [Fact]
    public void Published_members_are_read_written_and_called()
    {
        // Seats is an int, but results come back as double, and a true comparison as 1.0.
        Assert.Equal(7.0, Value("$boat -> Seats + 5"));
        Assert.Equal(1.0, Value("$boat -> Name == \"Otter\""));
        Assert.Equal(6.0, Value("$boat => $Row(2)"));
        Value("$boat -> Seats = 4");
        Assert.Equal(4, boat.Seats);
        // Spot is a struct, so the write must reach the field inside the boat and not a copy.
        Value("$boat -> Spot -> Depth = 2.5");
        Assert.Equal(2.5f, boat.Spot.Depth);
    }

    /// <summary>
    /// Refused are an unpublished property, an inherited method, a property without a setter, a
    /// missing argument and a conversion to an unpublished type.
    /// </summary>
    [Theory]
    [InlineData("$boat -> Secret")]
    [InlineData("$boat => $GetType()")]
    [InlineData("$boat -> Name = \"Heron\"")]
    [InlineData("$boat => $Row()")]
    [InlineData("{System.Diagnostics.Process}$boat")]
    public void Nothing_else_exists(string infix) => Assert.Null(Value(infix));
}
