/*
 * Prints the postfix form of an infix expression, whether it is constant, and its value with the
 * variables given as NAME=VALUE.
 */
using System.Globalization;
using Vantor.Util;

namespace Halvik.Tools;

static class ExprCommand
{
    public static int Run(string[] args)
    {
        if (args is not [var infix, .. var settings])
            throw new UsageException("Usage: ./tool expr \"INFIX\" [NAME=VALUE ...]");
        // The game's vocabulary has to be registered before anything is parsed, including the
        // values in the settings.
        RuleVocabulary.Register();
        var context = ReadContext(settings);

        Console.WriteLine(ExpressionParser.ParseInfixToRPN(infix, logErrors: false));
        try
        {
            // Null means that the text could not be parsed; the command then ends with 1, after
            // the postfix line has been printed.
            if (ExpressionParser.ParseInfixToExpression(infix) is not { } expression)
                return 1;
            Console.WriteLine(expression.IsConstant ? "constant" : "variable");
            var value = expression.GetValue(context);
            // G17 shows enough digits to restore the exact double, so 0.1 appears as
            // 0.10000000000000001.
            Console.WriteLine(value is double number ? number.ToString("G17", CultureInfo.InvariantCulture) : value);
            return 0;
        }
        catch (Exception e) when (e is InvalidCastException or IndexOutOfRangeException or InvalidOperationException)
        {
            throw new UsageException("The expression fails: " + e.Message);
        }
    }

    /// <summary>
    /// Turns each setting into a variable and throws UsageException at the first bad one, so no
    /// partly filled context is returned.
    /// </summary>
    public static EvaluatorVariables ReadContext(string[] settings)
    {
        var context = new EvaluatorVariables();
        foreach (var setting in settings)
        {
            // Splits at the first equals sign only, so the value may contain more of them:
            // "x=1==1" sets x from "1==1".
            if (setting.Split('=', 2) is not [var name, var text] || !ExpressionParser.TryParseNumber(text, logErrors: true, out var value))
                throw new UsageException($"\"{setting}\" is not NAME=VALUE with a number or an expression.");
            try
            {
                context.SetVariable(name, VariableValue.Wrap(value, text));
            }
            catch (ArgumentException e)
            {
                throw new UsageException(e.Message);
            }
        }
        return context;
    }
}
