/*
 * Searches the C# sources for documentation comments that do not parse as XML or have no summary,
 * and fails with a list of their places. The regular expression finds each block, HasSummary
 * judges it, and the query turns the failures into file and line.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>Editors show the comment of a member only when it is well-formed XML with a summary.</summary>
public partial class CommentTests
{
    /// <summary>
    /// Takes neighbouring comment lines as one match, since an element may span several of them.
    /// </summary>
    [GeneratedRegex(@"^([ \t]*///.*\r?\n)+", RegexOptions.Multiline)]
    private static partial Regex Comment { get; }

    [Fact]
    public void Comments_on_members_are_shown_by_editors()
    {
        var root = Path.GetDirectoryName(ContentFolder.Path)!;
        // The line number is the count of line breaks before the match, plus one.
        var hidden =
            from room in (string[])["src", "tests", "benchmarks"]
            from file in Directory.GetFiles(Path.Combine(root, room), "*.cs", SearchOption.AllDirectories)
            let text = File.ReadAllText(file)
            from Match comment in Comment.Matches(text)
            where !HasSummary(comment.Value.Replace("///", ""))
            select $"{Path.GetRelativePath(root, file)}:{text.AsSpan(0, comment.Index).Count('\n') + 1}";
        Assert.True(
            !hidden.Any(),
            $"""
            Write these comments as /// <summary>One sentence.</summary>, with &lt; for < and &amp; for &, or editors do not show them:
            {string.Join('\n', hidden)}
            """
        );
    }

    /// <summary>
    /// The wrapper gives the parser the single root it needs when a comment has several elements. A
    /// parse error means false, so one broken comment does not end the search.
    /// </summary>
    static bool HasSummary(string comment)
    {
        try
        {
            return XElement.Parse($"<comment>{comment}</comment>").Element("summary") != null;
        }
        catch (XmlException)
        {
            return false;
        }
    }
}
