using System.Collections;

namespace Vantor.Util;

public static class JsonExtensions
{
    /// <summary>
    /// The JSON text of a dictionary or of any sequence of values. The compact form depends on nothing but the values
    /// and their order: equal saves are equal texts.
    /// </summary>
    public static string ToJson(this IEnumerable value, bool prettyPrint = false) => Json.Write(value, prettyPrint);
}
