namespace Vantor.Util;

/// <summary>A segment of a wire stream was misused, overrun or not read to its end.</summary>
public sealed class SegmentException(string message) : Exception(message);
