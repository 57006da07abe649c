namespace Halvik.Content;

/// <summary>A mistake in a content file, told as "file(line): what is wrong", a form that editors and the build understand.</summary>
public sealed class ContentException(string file, long line, string message) : Exception($"{file}({line}): error : {message}");
