using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>
/// The page over the public members of one live object. Every value is read in every frame, and an edit is written at once.
/// </summary>
public static class ObjectInspector
{
    /// <summary>The most names of an enumeration that are shown in its row; one with more gets a page of its own.</summary>
    const int MostInlineOptions = 3;

    /// <summary>The page of an object. It is closed when its `owner` is destroyed.</summary>
    public static DesignConsoleScreen DesignConsoleEditEngineObjectScreen(string name, object item, EngineObject? owner = null)
    {
        var members = MembersOf(item).ToList();
        return new(
            name,
            (form, console) =>
            {
                if (owner is { IsDestroyed: true })
                    form.Text("The object you were editing has been destroyed. Your current configuration was lost.");
                else
                    members.ForEach(member => Draw(console, member));
            }
        );
    }

    /// <summary>The members of an object: fields, then properties. Spans are left out, as they cannot be read this way.</summary>
    public static IEnumerable<EditedValue> MembersOf(object item)
    {
        var type = TypeDescription.Of(item.GetType());
        return from member in type.Fields.Concat(type.Properties)
            where member.HasPublicReader && !member.Type.IsByRefLike
            select new EditedValue(
                member.Name,
                member.Type,
                () => member.Get(item),
                member.HasPublicWriter ? value => member.Set(item, value) : null
            );
    }

    /// <summary>Shows a member. One that throws shows why, and the others are shown all the same.</summary>
    public static void Draw(DesignConsoleDisplayer console, EditedValue member)
    {
        try
        {
            DrawMember(console, member, member.Read());
        }
        catch (Exception e)
        {
            console.Form.Text($"{member.Name}=<color=red>{Text.AsWritten(e.GetBaseException().Message)}</color>");
        }
    }

    static void DrawMember(DesignConsoleDisplayer console, EditedValue member, object? value)
    {
        var (form, name, type) = (console.Form, member.Name, member.Type);
        if (AssetEditors.IsAsset(type))
            console.Link($"{name} : {AssetEditors.NameOf(value)}", () => AssetEditors.DesignConsoleEditDrawableObjectScreen(member));
        else if (member.Write is not { } write || !(value is bool or Enum || ValueText.Knows(type)))
            form.Text($"<b>{name}</b>={Text.AsWritten(Convert.ToString(value, CultureInfo.InvariantCulture) ?? "")}");
        else if (value is bool isOn)
            form.Toggle(name, isOn, changed => write(changed));
        else if (value is Enum && Enum.GetNames(value.GetType()).Length <= MostInlineOptions)
            DrawOptions(form, name, member);
        else if (value is Enum)
            console.Link($"{name}={value}", () => new($"Edit {name}", (page, _) => DrawOptions(page, "", member, columns: 3)));
        else
        {
            var text = ValueText.Write(value);
            if (
                form.Field(name, ref text, isValid: typed => ValueText.TryRead(typed, type, out _))
                && ValueText.TryRead(text, type, out var read)
            )
                write(read);
        }
    }

    /// <summary>Shows the names of an enumeration. A value without a name of its own, such as several flags, is one more option.</summary>
    static void DrawOptions(Form form, string label, EditedValue member, int columns = 0)
    {
        var value = member.Read()!;
        object[] values = [.. Enum.GetValues(value.GetType()).Cast<object>().Union([value])];
        form.Choice(label, value, values, [.. values.Select(static option => $"{option}")], member.Write!, columns);
    }
}
