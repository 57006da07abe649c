/*
 * Evaluates and parses one price and one condition with the game's own parser, with NCalc and with
 * delegates that DynamicExpresso compiles. Setup gives them all the same six values and compiles
 * the delegates before anything is measured. The evaluation benchmarks loop Times times and return
 * the sum, so that the work cannot be optimised away, while the parsing ones handle one text per
 * call. Each category is a group of its own in the results, so a price is compared only with a
 * price.
 */
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using DynamicExpresso;
using NCalc;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>Prices and conditions as the catalogue writes them, beside an interpreter and a compiled delegate.</summary>
[MemoryDiagnoser]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory), CategoriesColumn]
public class ExpressionBenchmark
{
    /// <summary>One evaluation is too short to be measured alone.</summary>
    const int Times = 1000;

    /// <summary>
    /// With the values below this is (250 + 7 * 12.5) * 0.8 = 270.
    /// </summary>
    const string Price = "(basePrice + level * step) * discount";
    /// <summary>
    /// Level 7 and weight 3.2 pass both tests, so the result is the greater of 3.2 and 1.5.
    /// </summary>
    const string Condition = "level >= 5 && weight > 2 ? @max(weight, luck) : luck";
    /// <summary>
    /// The same condition, with the function name spelt as the other two libraries take it.
    /// </summary>
    const string OthersCondition = "level >= 5 && weight > 2 ? Max(weight, luck) : luck";
    static readonly string[] Names = ["basePrice", "level", "step", "discount", "weight", "luck"];
    /// <summary>
    /// Belongs to Names by position. The delegate benchmarks pick their arguments by index, so a
    /// change of order here must be followed there.
    /// </summary>
    static readonly double[] Values = [250, 7, 12.5, 0.8, 3.2, 1.5];

    readonly IEvaluatorExpression<double> price = ExpressionParser.ParseInfixToExpression<double>(Price);
    readonly IEvaluatorExpression<double> condition = ExpressionParser.ParseInfixToExpression<double>(Condition);
    /// <summary>
    /// The first holds all six values. The second holds only level and weight, and the others lie
    /// in the shared EvaluatorVariables.Instance.
    /// </summary>
    readonly EvaluatorVariables context = new(),
        half = new();
    /// <summary>
    /// NoCache makes NCalc parse the text anew for each new expression instead of finding an
    /// earlier result.
    /// </summary>
    readonly Expression ncalcPrice = new(Price, ExpressionOptions.NoCache),
        ncalcCondition = new(OthersCondition, ExpressionOptions.NoCache);
    readonly Interpreter interpreter = new();
    Func<double, double, double, double, double> compiledPrice = null!;
    Func<double, double, double, double> compiledCondition = null!;

    [GlobalSetup]
    public void Setup()
    {
        foreach (var (name, value) in Names.Zip(Values))
        {
            context[name] = value;
            // A usual context holds a few values; the rest are the catalogue's.
            (name is "level" or "weight" ? half : EvaluatorVariables.Instance)[name] = value;
            ncalcPrice.Parameters[name] = ncalcCondition.Parameters[name] = value;
        }
        // The interpreter must know Max before CompileCondition parses a text that calls it.
        interpreter.SetFunction("Max", (Func<double, double, double>)Math.Max);
        compiledPrice = CompilePrice();
        compiledCondition = CompileCondition();
        // Shows that the ways agree. The delegate methods return the sum of a whole loop, so their
        // numbers are about 1,000 times the others: 270 beside 270000.
        Console.WriteLine(
            $"// {price.GetValue(context)} {ncalcPrice.Evaluate()} {DelegatePrice()}, {condition.GetValue(half)} {ncalcCondition.Evaluate()} {DelegateCondition()}"
        );
    }

    /// <summary>
    /// OperationsPerInvoke divides the time by the number of loops, so the report is for one
    /// evaluation.
    /// </summary>
    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("price")]
    public double OurPrice()
    {
        var sum = 0.0;
        for (var i = 0; i < Times; i++)
            sum += price.GetValue(context);
        return sum;
    }

    /// <summary>
    /// Of the four names in the price only level is in the smaller store; basePrice, step and
    /// discount are in the shared one.
    /// </summary>
    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("price")]
    public double OurPriceInTwoStores()
    {
        var sum = 0.0;
        for (var i = 0; i < Times; i++)
            sum += price.GetValue(half);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("price")]
    public double NCalcPrice()
    {
        var sum = 0.0;
        // Evaluate returns a boxed object, and the cast holds only for a double, which double
        // parameters give here.
        for (var i = 0; i < Times; i++)
            sum += (double)ncalcPrice.Evaluate()!;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("price")]
    public double DelegatePrice()
    {
        var sum = 0.0;
        for (var i = 0; i < Times; i++)
            sum += compiledPrice(Values[0], Values[1], Values[2], Values[3]);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("condition")]
    public double OurCondition()
    {
        var sum = 0.0;
        // The third name, luck, is read only because the test passes; otherwise it would be the
        // result itself.
        for (var i = 0; i < Times; i++)
            sum += condition.GetValue(context);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("condition")]
    public double OurConditionInTwoStores()
    {
        var sum = 0.0;
        for (var i = 0; i < Times; i++)
            sum += condition.GetValue(half);
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("condition")]
    public double NCalcCondition()
    {
        var sum = 0.0;
        for (var i = 0; i < Times; i++)
            sum += (double)ncalcCondition.Evaluate()!;
        return sum;
    }

    [Benchmark(OperationsPerInvoke = Times), BenchmarkCategory("condition")]
    public double DelegateCondition()
    {
        var sum = 0.0;
        // Indexes 1, 4 and 5 are level, weight and luck, in the order in which CompileCondition
        // names its parameters.
        for (var i = 0; i < Times; i++)
            sum += compiledCondition(Values[1], Values[4], Values[5]);
        return sum;
    }

    [Benchmark, BenchmarkCategory("parse price")]
    public object OurParsePrice() => ExpressionParser.ParseInfixToExpression<double>(Price);

    /// <summary>
    /// The constructor only keeps the text; asking for errors is what makes NCalc parse it.
    /// </summary>
    [Benchmark, BenchmarkCategory("parse price")]
    public bool NCalcParsePrice() => new Expression(Price, ExpressionOptions.NoCache).HasErrors();

    /// <summary>
    /// The first four names become the delegate's parameters, in that order. Setup uses this method
    /// too, for the delegate that DelegatePrice calls.
    /// </summary>
    [Benchmark, BenchmarkCategory("parse price")]
    public Func<double, double, double, double, double> CompilePrice() =>
        interpreter.ParseAsDelegate<Func<double, double, double, double, double>>(Price, Names[..4]);

    [Benchmark, BenchmarkCategory("parse condition")]
    public object OurParseCondition() => ExpressionParser.ParseInfixToExpression<double>(Condition);

    [Benchmark, BenchmarkCategory("parse condition")]
    public bool NCalcParseCondition() => new Expression(OthersCondition, ExpressionOptions.NoCache).HasErrors();

    [Benchmark, BenchmarkCategory("parse condition")]
    public Func<double, double, double, double> CompileCondition() =>
        interpreter.ParseAsDelegate<Func<double, double, double, double>>(OthersCondition, "level", "weight", "luck");
}
