"""The help desk: articles in topics, and letters that somebody answers after ten seconds.

Each file in helpdesk/ with a number is a topic: its <title> is the topic's name, and each <h1> begins an article. The others
are pages of their own: http://127.0.0.1:7070/help/privacy
"""
import pathlib, re

import accounts
from players import words
from serve import Refused, call, do, now, row, rows, table

PLACE = pathlib.Path(__file__).with_name("helpdesk")
ANSWERED_AFTER = 10  # seconds

table("letters", "id integer primary key, uid text", "uid")
table("letter_lines", "id integer primary key, letter int, is_agent int, body text, time int", "letter")


# --- articles

def topics():
    for number, file in enumerate(sorted(PLACE.glob("[0-9]*.html")), 1):
        text = file.read_text()
        found = re.findall(r"<h1>(.*?)</h1>(.*?)(?=<h1>|\Z)", text, re.S)
        yield {"id": number, "name": re.search(r"<title>(.*?)</title>", text)[1], "category_id": 1,
               "articles": [{"id": number * 100 + i, "title": title, "body": body.strip()}
                            for i, (title, body) in enumerate(found, 1)]}


@call("GET", "/help/categories")
async def categories(request, body): return {"categories": [{"id": 1, "name": "Match"}]}


@call("GET", "/help/sections")
async def sections(request, body):
    return {"sections": [{key: each[key] for key in ("id", "name", "category_id")} for each in topics()]}


@call("GET", "/help/articles")
async def articles(request, body):
    asked = request.query.get("section", "")
    return {"articles": [article for each in topics() if asked in ("", str(each["id"])) for article in each["articles"]]}


for name in ("privacy", "terms", "survey"):
    def serve_page(name):
        @call("GET", f"/help/{name}", raw=True)
        async def page(request, body): return (PLACE / f"{name}.html").read_text()
    serve_page(name)


# --- letters

def keywords(text): return {word for word in re.findall(r"[a-z]{4,}", re.sub("<.*?>", "", text).lower())}


def reply_to(text):
    """Names the article that has most in common with the letter."""
    asked = keywords(text.split("-----")[0])
    known = [article for each in topics() for article in each["articles"]]
    best = max(known, key=lambda each: 5 * len(asked & keywords(each["title"])) + len(asked & keywords(each["body"])))
    if not asked & keywords(best["title"] + best["body"]): return "Hello! Thank you for your letter. Can you tell us a little more?"
    return f"Hello! Thank you for your letter. I think this helps: open Help, and there “{best['title']}”. Write again if it doesn't!"


def answer(uid):
    """What somebody would have written meanwhile."""
    for letter in rows("select id from letters where uid=?", uid):
        last = row("select * from letter_lines where letter=? order by id desc", letter["id"])
        if not last["is_agent"] and now() >= last["time"] + ANSWERED_AFTER:
            write(letter["id"], reply_to(last["body"]), True, last["time"] + ANSWERED_AFTER)


def write(letter, body, is_agent=False, time=None):
    do("insert into letter_lines(letter, is_agent, body, time) values(?,?,?,?)", letter, is_agent, body, time or now())


def told(letter):
    lines = lines_of(letter)
    return {"id": letter, "comment_count": len(lines), "status": "open", "last_comment": lines[-1]["body"],
            "has_agent": any(each["is_agent"] for each in lines), "updated_at": lines[-1]["created_at"]}


def lines_of(letter):
    return [{"id": each["id"], "request_id": letter, "body": each["body"], "is_agent": bool(each["is_agent"]),
             "created_at": each["time"]} for each in rows("select * from letter_lines where letter=? order by id", letter)]


def own(request):
    uid, letter = accounts.player(request), int(request.match_info["letter"])
    if not row("select 1 from letters where id=? and uid=?", letter, uid): raise Refused("help.no_such_letter", 404)
    answer(uid)
    return letter


@call("GET", "/help/requests")
async def letters(request, body):
    uid = accounts.player(request)
    answer(uid)
    found = [told(each["id"]) for each in rows("select id from letters where uid=?", uid)]
    return {"requests": sorted(found, key=lambda each: -each["updated_at"])}


@call("POST", "/help/requests")
async def begin(request, body):
    uid, text = accounts.player(request), words(body, "body", 5000)
    if not text: raise Refused("help.empty", 400)
    letter = do("insert into letters(uid) values(?)", uid).lastrowid
    write(letter, text)
    return {"request": told(letter)}


@call("GET", "/help/requests/{letter:[0-9]+}/comments")
async def read(request, body): return {"comments": lines_of(own(request))}


@call("POST", "/help/requests/{letter:[0-9]+}/comments")
async def go_on(request, body):
    letter, text = own(request), words(body, "body", 5000)
    if not text: raise Refused("help.empty", 400)
    write(letter, text)
    return {"comment": lines_of(letter)[-1]}
