/*
 * Builds editing pages for objects whose types are not known in advance. Draw looks at each
 * EditedValue and either places a control, prints text, or links to a page for the array, list,
 * dictionary or object inside; those pages call Draw again for their parts. Changes go through the
 * value's Write delegate straight into the owner, with no confirming step. Arrays and lists also
 * receive their owner's Write, because adding to an array or creating or deleting a list needs a
 * new reference stored there.
 */
using System.Collections;
using Vantor.Config;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>Pages that edit any plain object in place; nested objects and collections get pages of their own.</summary>
public static class ValueEditor
{
    /// <summary>
    /// How many objects within each other are shown in one row, as those with a single field are. This ends a chain that leads
    /// back to itself.
    /// </summary>
    const int DeepestInline = 8;

    public static DesignConsoleScreen DesignConsoleObjectEditorScreen(string name, object? item)
    {
        // The fields are found once, but each holds a Read delegate, so every draw shows current
        // values. A null item has no fields and gets a message instead.
        var fields = item == null ? null : EditedValue.GetAllFields(item);
        return new(
            name,
            (form, console) =>
            {
                if (fields == null)
                    form.Text($"Field '{name}' is null");
                foreach (var field in fields ?? [])
                    Draw(console, field);
            }
        );
    }

    /// <summary>The page of a database's items. Without `openItem` an item opens in the object editor.</summary>
    public static DesignConsoleScreen DesignConsoleItemDatabaseBrowserScreen<T>(
        IEnumerable<T> database,
        string configurationFileName,
        Func<T, DesignConsoleScreen>? openItem = null
    )
        where T : IItem =>
        new(
            $"{configurationFileName} {typeof(T).Name} Browser",
            (form, console) =>
            {
                // Remembers the last type that got a heading. In a database of T with items of
                // types B, B, C, headings appear before the first B and before C; items of exactly
                // T get none.
                Type? header = null;
                foreach (var item in database)
                {
                    if (item.GetType() != typeof(T) && item.GetType() != header)
                        form.Text($"          <b>{(header = item.GetType()).Name}</b>");
                    console.Link(item.ID, () => openItem?.Invoke(item) ?? DesignConsoleObjectEditorScreen(item.ID, item));
                }
            }
        );

    /// <summary>Draws the row that suits the value's type.</summary>
    public static void Draw(DesignConsoleDisplayer console, EditedValue member) => Draw(console, member, isElement: false);

    /// <summary>
    /// Depth counts the single-field objects already unfolded into this row, and isElement makes a
    /// link show the value beside its index.
    /// </summary>
    static void Draw(DesignConsoleDisplayer console, EditedValue member, bool isElement, int depth = 0)
    {
        var (name, value) = (member.Name, member.Read());
        // A collection is judged by what it really is, so a field declared as an interface or
        // object still gets the right page. A null value leaves only the declared type to go by.
        var type = value is ICollection ? value.GetType() : member.Type;
        // Runs when the link is followed, so the path grows from the title of the page then open.
        string Title() => $"{console.CurrentScreen.WindowTitle}->{name}";
        string Size(string kind) => value is ICollection items ? $"{name} ({kind} of {items.Count} items)" : $"{name} (null {kind})";

        // Arrays come first because they also count as IList but cannot grow in place. Collections
        // are tested before Write, since a read-only field can still hold a list whose contents
        // change. Of the rest, read-only values are printed, simple ones get a control, and null
        // or other value types are printed. An object with one field is unfolded: Cost with only
        // Amount becomes the row Cost.Amount. Other objects get a link, as does one at the eighth
        // level.
        if (type.IsArray)
            console.Link(Size("array"), () => DesignConsoleArrayEditorScreen(Title(), (Array?)value, type.GetElementType()!, member.Write));
        else if (type.IsAssignableTo(typeof(IDictionary)))
            console.Link(Size("dictionary"), () => DesignConsoleDictionaryEditorScreen(Title(), (IDictionary?)value, type));
        else if (type.IsAssignableTo(typeof(IList)))
            console.Link(Size("list"), () => DesignConsoleListEditorScreen(Title(), (IList?)value, type, member.Write));
        else if (member.Write == null)
            console.Form.Text($"<b>{name}</b>: {value}");
        else if (DrawControl(console.Form, member, value, member.Write))
            return;
        else if (value == null)
            console.Form.Text($"<b>{name}</b> ({type}) is null");
        else if (type.IsValueType || EditedValue.GetAllFields(value) is not [var first, ..] fields)
            console.Form.Text($"<b>{name}</b> ({type}): {value}");
        else if (fields.Count == 1 && depth < DeepestInline)
            Draw(console, first with { Name = $"{name}.{first.Name}" }, isElement, depth + 1);
        else
            console.Link(isElement ? $"{name} {value}" : name, () => DesignConsoleObjectEditorScreen(Title(), value));
    }

    /// <summary>Draws a control for the value. False for a type that has none.</summary>
    static bool DrawControl(Form form, EditedValue member, object? value, Action<object?> write)
    {
        var name = member.Name;
        // A null string is edited as empty text, while any other null matches no case and returns
        // false. The cases test the boxed value, so an enum does not pass as int and is left to
        // the caller to print.
        switch (member.Type == typeof(string) ? value ?? "" : value, member.Range)
        {
            case (string text, _):
                form.Field(name, text, write);
                break;
            case (bool isOn, _):
                form.Toggle(name, isOn, changed => write(changed));
                break;
            // The pattern with min and max matches only when a range exists; without one, the next
            // case takes over.
            case (float number, var (min, max)):
                form.NumberField(name, number, min, max, changed => write(changed));
                break;
            case (float number, null):
                form.NumberField(name, number, changed => write(changed));
                break;
            case (int number, var (min, max)):
                // The limits are floats and lose their fraction here: 0.5 to 10.5 becomes 0 to 10.
                form.IntSlider(name, number, (int)min, (int)max, changed => write(changed));
                break;
            case (int number, null):
                form.NumberField(name, number, changed => write(changed));
                break;
            case (DateTime date, _):
                form.DateField(name, date, changed => write(changed));
                break;
            default:
                return false;
        }
        return true;
    }

    /// <summary>Makes an empty object; null for a class without a public constructor that takes nothing.</summary>
    static object? CreateEmptyInstance(Type type) =>
        type.IsValueType || type.GetConstructor([]) != null ? Activator.CreateInstance(type) : null;

    /// <summary>The type of a collection's elements: the last of its type arguments, or the type of the first element.</summary>
    static Type ElementType(Type collection, int arguments, IEnumerable? elements) =>
        collection.GenericTypeArguments.Length == arguments
            ? collection.GenericTypeArguments[^1]
            : elements?.Cast<object?>().FirstOrDefault()?.GetType() ?? typeof(object);

    /// <summary>
    /// Reads and writes go by index into the list itself, so a change is in place without calling
    /// the owner's setter.
    /// </summary>
    static void DrawElement(DesignConsoleDisplayer console, IList list, int index, Type type) =>
        Draw(console, new($"[{index}]", type, () => list[index], value => list[index] = value), isElement: true);

    static DesignConsoleScreen DesignConsoleArrayEditorScreen(string name, Array? data, Type elementType, Action<object?>? setter) =>
        new(
            name,
            (form, console) =>
            {
                // A null array is treated as empty, so Add Item turns it into one of length 1.
                var length = data?.Length ?? 0;
                for (var i = 0; i < length; i++)
                    DrawElement(console, data!, i, elementType);
                // A longer array is a new object that the owner must store, so without a setter
                // there is nothing to add to.
                if (setter == null || !form.Button("Add Item"))
                    return;
                // Copies the elements and fills the last place with an empty instance: 1, 2
                // becomes 1, 2, 0. For a type that cannot be made empty, such as string, the new
                // element is null.
                var longer = Array.CreateInstance(elementType, length + 1);
                data?.CopyTo(longer, 0);
                longer.SetValue(CreateEmptyInstance(elementType), length);
                // Data is replaced along with the owner's value; otherwise this page would go on
                // drawing and extending the old array.
                setter(data = longer);
            }
        );

    /// <summary>The page that edits a list. One that was created or deleted is written to its owner when the page is left.</summary>
    static DesignConsoleScreen DesignConsoleListEditorScreen(string name, IList? data, Type listType, Action<object?>? setter)
    {
        // Fixed when the page opens. List of int gives int, while a list without type arguments
        // goes by its first element, or object if it has none.
        var (elementType, itemDeletionEnabled) = (ElementType(listType, 1, data), false);
        // The setter runs on each close, which merely stores the same reference again when only
        // elements have changed. For a read-only member there is no setter, and the owner keeps
        // its list.
        return new(name, Draw) { OnClose = () => setter?.Invoke(data) };

        void Draw(Form form, DesignConsoleDisplayer console)
        {
            if (data is not { } list)
            {
                form.Text("List is null");
                if (form.Button("Create Empty List"))
                    data = (IList?)CreateEmptyInstance(listType);
                // A newly created list is drawn from the next draw on.
                return;
            }
            // Taken before any button can change the list, for the comparison at the end.
            var count = list.Count;
            for (var i = 0; i < list.Count; i++)
            {
                DrawElement(console, list, i, elementType);
                // The following element moves into the freed place and is passed over in this
                // draw. The loop reads Count each time, so it still ends within the shortened
                // list.
                if (itemDeletionEnabled && form.Button($"Delete [{i}]"))
                    list.RemoveAt(i);
            }
            if (form.Button("Add Item"))
                list.Add(CreateEmptyInstance(elementType));
            if (form.Button("Delete list (set to null)"))
                data = null;
            form.Toggle("Enable Item Deletion", ref itemDeletionEnabled);
            // Switches deletion off whenever the count has changed or the list is gone, so each
            // deletion must be enabled anew. With 3 items and one removed, 2 differs from 3 and
            // the toggle goes off.
            itemDeletionEnabled &= data?.Count == count;
        }
    }

    static DesignConsoleScreen DesignConsoleDictionaryEditorScreen(string name, IDictionary? data, Type dictionaryType)
    {
        var (valueType, newKey) = (ElementType(dictionaryType, 2, data?.Values), "");
        // New keys are typed as text, so adding is offered only if the key type accepts a string.
        // Keys of type object qualify and int does not; a type without exactly two type arguments
        // is taken to accept text.
        var hasTextKeys = dictionaryType.GenericTypeArguments is not [var keyType, _] || keyType.IsAssignableFrom(typeof(string));
        return new(
            name,
            (form, console) =>
            {
                if (data == null)
                {
                    form.Text("Dictionary is null");
                    return;
                }
                // Works on a copy of the keys, so a value written while drawing cannot disturb the
                // enumeration.
                foreach (var key in data.Keys.Cast<object>().ToList())
                    Draw(
                        console,
                        new(
                            $"{key}",
                            dictionaryType.IsGenericType ? valueType : typeof(object),
                            () => data[key],
                            value => data[key] = value
                        )
                    );
                if (!hasTextKeys)
                    return;
                form.Field("New Key", ref newKey);
                if (!form.Button("Add Item"))
                    return;
                // An existing key keeps its value, and the input is cleared in either case.
                if (!data.Contains(newKey))
                    data[newKey] = CreateEmptyInstance(valueType);
                newKey = "";
            }
        );
    }
}
