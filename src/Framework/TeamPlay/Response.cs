using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

public delegate void TeamPlayCallback(Response response);

/// <summary>Called with the result of a call. One from a cache comes at once and has no response, which is no error.</summary>
public delegate void TeamPlayCallback<T>(Response<T>? response, T? result)
    where T : class;

public delegate void TeamPlayCallback<T1, T2>(Response<T1, T2>? response, T1? result1, T2? result2)
    where T1 : class
    where T2 : class;

/// <summary>How a call ended. A reply may carry an error and data alike.</summary>
public class Response
{
    public Headers Headers { get; internal set; }

    /// <summary>When the reply came; the `LastUpdate` of all that it refreshes.</summary>
    public DateTime ResponseTime { get; init; } = TimeUtil.BestGuessCurrentDateTime;
    public Error? Error { get; set; }
    public string? SessionControllerName { get; internal set; }

    /// <summary>The same outcome with another value.</summary>
    internal Response<T> With<T>(T? value)
        where T : class =>
        new()
        {
            Value = value,
            Headers = Headers,
            ResponseTime = ResponseTime,
            Error = Error,
        };

    internal Response<T1, T2> With<T1, T2>(T1? value, T2? value2)
        where T1 : class
        where T2 : class =>
        new()
        {
            Value = value,
            Value2 = value2,
            Headers = Headers,
            ResponseTime = ResponseTime,
            Error = Error,
        };

    /// <summary>Hands the outcome on to a caller who asked for something else than the call did.</summary>
    internal void Answer<T>(TeamPlayCallback<T>? callback, T? value)
        where T : class => callback?.Invoke(With(value), value);

    public override string ToString() => $"[Response: Error={Error}, Headers={Headers}, SessionControllerName={SessionControllerName}]";
}

public class Response<T> : Response
    where T : class
{
    public T? Value { get; internal set; }
}

public sealed class Response<T1, T2> : Response<T1>
    where T1 : class
    where T2 : class
{
    public T2? Value2 { get; internal set; }
}
